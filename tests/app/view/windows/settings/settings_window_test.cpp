/*
 * Opens the settings window from the home screen and drives it by taps, first as the desktop has
 * it and then with the services of a phone. `usePhone` swaps those services in the injector and
 * has to come before `open`, which builds the window from what is mapped by then. The other
 * helpers turn what is on the stage into short texts or pictures, so that a test can compare a
 * whole window at once.
 */
#include "app/view/windows/settings/settings_window.h"

#include "analytics/model/feedback/feedback.h"
#include "analytics/model/rateApplication/rate_application.h"
#include "data/ui.h"
#include "datafiles/model/text/text_storage.h"
#include "platform/display/images.h"
#include "platform/system/machine.h"
#include "screens/model/sound/sound_system.h"
#include "screens/view/player.h"
#include "services/config/build_settings.h"
#include "services/model/dataStorageRemote/data_connection.h"
#include "services/model/localNotify/local_notify.h"
#include "services/model/platformAB/ab_test_status.h"
#include "social/model/followUs/follow_us.h"

namespace view {
namespace {

using model::text::Language;

/// What a phone with an account has beyond the desktop.
struct Phone final : model::feedback::IFeedbackFacade,
                     model::followUs::IFollowUsTarget,
                     model::rateApplication::IRateApplicationNavigator,
                     model::dataStorageRemote::IDataConnection,
                     model::platformAB::IABTestStatus {
    bool avaliable() const override { return true; }
    void open() override { ++letters; }
    // Rating and following both end here, so one tap on each gives 2.
    void navigate() override { ++pages; }
    Ref<ITrigger> ready() const override { return StaticTrigger::TRUE; }
    bool isNewUser() const override { return false; }
    std::string userLogin() const override { return "player-17"; }
    std::string asQueryString() const override { return "prices=b"; }

    int letters = 0;
    int pages = 0;
};

class SettingsWindowTest : public PlayerTest {
protected:
    void SetUp() override {
        PlayerTest::SetUp();
        arriveHome();
    }

    // One object stands in for all five services. Three of them are already mapped on the desktop
    // and have to be unmapped first; the other two are simply added. The returned reference lets a
    // test read the counters.
    Ref<Phone> usePhone() {
        const auto phone = make<Phone>();
        injector().unmap<Phone::IFeedbackFacade>();
        injector().map<Phone::IFeedbackFacade>().toValue(phone);
        injector().map<Phone::IFollowUsTarget>().toValue(phone);
        injector().map<Phone::IRateApplicationNavigator>().toValue(phone);
        reminders().registerPerformer(phone.get());
        injector().unmap<Phone::IDataConnection>();
        injector().map<Phone::IDataConnection>().toValue(phone);
        injector().unmap<Phone::IABTestStatus>();
        injector().map<Phone::IABTestStatus>().toValue(phone);
        return phone;
    }
    model::localNotify::ILocalNotifyFacade& reminders() const {
        return *injector().get<model::localNotify::ILocalNotifyFacade>();
    }
    // The wait gives the window time to appear before anything is tapped. Dropping the handle
    // doesn't close the window; `release()` or a tap on its close button does.
    Ref<IOfferHandle> open() {
        const auto handle = injector().get<ISettingsWindow>()->display();
        wait(1);
        return handle;
    }

    /// The captions of the toggles, with a bar where the next column begins.
    std::string toggles() const {
        std::string all;
        const DisplayObject* before = nullptr;
        for (const auto& each : find<Container>("#togglesGroup").children()) {
            // The children run down one column and then the next, so only a step to the right
            // starts a new column. "Follow us | Reminders" means that Reminders tops the second
            // column.
            if (before) all += each->x() > before->x() ? " | " : ", ";
            all += dynamic_cast<TextField&>(*each->findByName("#description")).text();
            before = each.get();
        }
        return all;
    }
    // Counts in the order of `toggles()`, from 0. With a phone, 0 is the language, 1 to 3 are the
    // links and 4 to 7 the switches.
    DisplayObject& toggle(int index) const {
        return *find<Container>("#togglesGroup").childAt(index)->findByName("#button");
    }
    // Follows the last child at each level, which is the one drawn on top, until it meets an
    // image. Other branches aren't tried: if the last one ends without an image, the result is
    // null.
    static Ref<Texture> pictureIn(DisplayObject& object) {
        if (auto* image = dynamic_cast<Image*>(&object)) return image->texture();
        auto* container = dynamic_cast<Container*>(&object);
        return container && container->numChildren() > 0 ? pictureIn(*container->children().back())
                                                         : nullptr;
    }
    std::string description() const {
        // Looked up inside the second page, because the toggles have elements of the same name.
        return dynamic_cast<TextField&>(*find("#page_2").findByName("#description")).text();
    }
    /// The languages that look chosen.
    std::string marked() const {
        // The names are strung together, so comparing with a single name also proves that no
        // second language is marked.
        std::string all;
        for (const auto& each : find<Container>("#languagesContainer").children()) {
            if (each->findByName("#ui_lang_selected")->visible()) all += each->name();
        }
        return all;
    }
    Language* language() const { return injector().get<model::text::ILocale>()->language(); }
};

TEST_F(SettingsWindowTest, ShowsWhatThePlatformHasAndLeavesNoGaps) {
    // The handle is kept, as this window has to go before the phone's services are mapped and a
    // new one is opened.
    const auto first = open();
    EXPECT_EQ(toggles(), "Language, Music, Nature sounds, Sounds");
    EXPECT_TRUE(find("#userIdButton").visible()) << "alone the device has a login, too";
    EXPECT_FALSE(find("#develop").visible());
    first->release();

    const Ref<Phone> phone = usePhone();
    open();
    EXPECT_EQ(toggles(),
              "Language, Write to us, Rate the game, Follow us | Reminders, Music, Nature sounds, "
              "Sounds");
    // Taps Write to us, Rate the game and Follow us, in this order.
    for (int i = 1; i <= 3; ++i) tap(toggle(i));
    EXPECT_EQ(phone->letters, 1);
    EXPECT_EQ(phone->pages, 2);
    EXPECT_EQ(textOf("#userId"), "Your ID: player-17");
    tap("#userIdButton");
    EXPECT_EQ(machine::clipboardText(), "player-17");
    tap("#button_close");
    EXPECT_FALSE(windows().hasWindows()->triggerValue());
}

TEST_F(SettingsWindowTest, SwitchesShowHowTheyStand) {
    usePhone();
    const auto sounds = injector().get<model::sound::ISoundSystem>();
    // In the same order as the toggles from index 4 on; the loop below pairs the two by position.
    const Ref<ITrigger> switches[] = {reminders().enabled(), sounds->music()->enabled(),
                                      sounds->ambient()->enabled(), sounds->fx()->enabled()};
    // Reminders are switched through their facade, the sounds by setting their triggers directly.
    // No button is tapped, so a picture that changes back has followed the trigger.
    const auto turnAllOn = [&] {
        reminders().setEnabled(true);
        for (const auto& each : switches) {
            if (const auto sound = cast<Trigger>(each)) sound->setTriggerValue(true);
        }
    };
    open();
    int index = 4;
    for (const Ref<ITrigger>& each : switches) {
        DisplayObject& button = toggle(index++);
        // Taken before the tap, while the switch is still on. It is what the button must show
        // again in the end.
        const Ref<Texture> on = pictureIn(button);
        tap(button);
        EXPECT_FALSE(each->triggerValue());
        EXPECT_TRUE(pictureIn(button) && pictureIn(button) != on);
        turnAllOn();
        EXPECT_EQ(pictureIn(button), on) << "also when somebody else has switched";
    }
}

TEST_F(SettingsWindowTest, TheSecondPageTellsOfTheGameAndHasTheLegalLines) {
    open();
    EXPECT_TRUE(find("#page_1").visible() && !find("#page_2").visible());
    tap("#infoButton");
    EXPECT_TRUE(!find("#page_1").visible() && find("#page_2").visible());
    EXPECT_TRUE(description().starts_with("Version " + config::appDescriptorVersion("%d.")));
    for (const char* noise : {"null", "false", "=?", "Task"}) {
        EXPECT_EQ(description().find(noise), std::string::npos) << description();
    }
    EXPECT_EQ(find<Container>("#descriptionContainer").numChildren(), 1);
    press(Key::Back);

    usePhone();
    // The listener is added before the window opens, and the line it registers must then be found
    // in the window.
    injector().get<NtfRequestSettingsLicense>()->add(nullptr, [&](ISettingsLicenseRequest& lines) {
        lines.register_(
            data::Ui::window_settings_GFPR_text(*injector().get<model::text::ITextStorage>()));
    });
    open();
    EXPECT_NE(description().find("prices=b"), std::string::npos);
    EXPECT_EQ(textOf("#text"), "You agreed to how we handle your data.");
}

TEST_F(SettingsWindowTest, EveryTextFollowsTheLanguageAtOnceAndFits) {
    usePhone();
    open();
    // Kept now, since the language window becomes the top one after the next tap. The texts of
    // both are examined in each language.
    const Ref<DisplayObject> settings = windows().topWindow()->windowRoot();
    tap(toggle(0));
    const Ref<DisplayObject> choice = windows().topWindow()->windowRoot();
    // French stands two steps of 489, so 978, to the right of English, while Spanish shares the
    // column of English.
    EXPECT_EQ(find("#language_fr").x() - find("#language_en").x(), 2 * (439 + 50));
    EXPECT_EQ(find("#language_es").x(), find("#language_en").x());

    for (Language* each : Language::getList()) {
        tap("#language_" + each->name());
        EXPECT_EQ(marked(), "#language_" + each->name());
        for (const auto& window : {settings, choice}) {
            forEachText(*window, [&](TextField& field) { EXPECT_EQ(flawOf(field), ""); });
        }
    }
    tap("#language_de");
    EXPECT_EQ(textOf("#title"), "Wähle deine Sprache");
    // Confirming closes the language window, so "#title" is now found in the settings beneath it.
    tap("#button_confirm");
    EXPECT_EQ(textOf("#title"), "Einstellungen");
    EXPECT_TRUE(toggles().starts_with("Sprache, "));

    // A confirmed language has to survive the end of the game and a new start.
    close();
    arriveHome();
    open();
    EXPECT_EQ(textOf("#title"), "Einstellungen");
}

TEST_F(SettingsWindowTest, ALanguageThatIsNotConfirmedIsTakenBack) {
    open();
    // Either leave by the button or tap beside the window. The second round starts in English only
    // if the first has taken its choice back.
    const std::function<void()> waysOut[] = {[&] { tap("#button_close"); }, [&] { tapAt({5, 5}); }};
    for (const auto& leave : waysOut) {
        tap(toggle(0));
        tap("#language_de");
        // With two languages tried, going back by one step would give German. Only the language
        // from before the window opened is right.
        tap("#language_fr");
        leave();
        EXPECT_EQ(language(), Language::EN);
        EXPECT_EQ(textOf("#title"), "Settings");
    }
}

TEST_F(SettingsWindowTest, LeavesNothingBehind) {
    const auto visit = [&] {
        open();
        tap(toggle(0));
        // The first tap closes the language window, the second the settings.
        tap("#button_close");
        tap("#button_close");
    };
    // One visit goes ahead of the count, so that objects made once and then kept don't look like
    // leaks.
    visit();
    const auto before = Object::living();
#ifdef __OPTIMIZE__
    constexpr int VISITS = 200;
#else
    constexpr int VISITS = 5;
#endif
    for (int i = 0; i < VISITS; ++i) visit();
    // The counts must be equal, not just close, so a single object left behind in any visit shows
    // up. A kind that wasn't there before must be back at 0.
    for (const auto& [name, count] : Object::living()) {
        EXPECT_EQ(count, before.contains(name) ? before.at(name) : 0) << name;
    }
}

}  // namespace
}  // namespace view
