// Whatever the player opens, however often: nothing of it stays behind.

#include "app/view/windows/settings/settings_window.h"
#include "board/notify/game/game_signals.h"
#include "home/model/location/current_location.h"
#include "home/view/home/start_logo_view.h"
#include "level/model/gameLevels/game_levels.h"
#include "living.h"
#include "player/model/profile/property_scale.h"
#include "screens/controller/show_confirm_window.h"
#include "screens/model/display/error_message.h"
#include "screens/model/display/waiting_window.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/model/displayInformation/information_panel.h"
#include "screens/model/windows/banner_window.h"
#include "screens/view/stand_ins.h"
#include "screens/view/windows/background_drop_effect.h"
#include "screens/view/windows/confirm_window.h"
#include "screens/view/windows/input/input_window.h"
#include "screens/view/windows/language/language_choose_window.h"
#include "silence.h"
#include "ui/window_start_logo.h"

namespace view {
namespace {

#ifdef __OPTIMIZE__
constexpr int ROUNDS = 200;
#else
constexpr int ROUNDS = 1;
#endif

class Ask final : public controller::ShowConfirmWindow {
public:
    explicit Ask(Inject in) : ShowConfirmWindow(in, DEFAULT_WINDOW) {}

protected:
    Ref<IWindow> createWindow(const Ref<ClipBinding>& clip, AssetsGroup&) override {
        return make<ConfirmWindowView>(clip, ConfirmWindowView::Buttons{});
    }
};

class EnduranceTest : Silence, public ScreensTest {
protected:
    void expectFlat(const std::string& what, const std::function<void()>& round,
                    int rounds = ROUNDS) {
        SCOPED_TRACE(what);
        // Pools and caches fill first.
        for (int i = 0; i < 2; ++i) round();
        wait(10);
        const auto living = Object::living();
        const double bytes = bytesInUse();
        for (int i = 0; i < rounds; ++i) round();
        wait(10);
        const double grown = bytesInUse() - bytes;
        for (const auto& [name, count] : Object::living()) {
            EXPECT_LE(count, living.contains(name) ? living.at(name) : 0) << name;
        }
        EXPECT_LT(grown, 32 * 1024);
        RecordProperty("bytes_" + what, static_cast<int>(grown));
        // Unless somebody of the story has something to say.
        EXPECT_TRUE(canPlay() || isOpen());
    }
    /// A window that is shown, and then leaves whether it likes it or not.
    void expectFlatWindow(const std::string& what, const std::function<void()>& show) {
        expectFlat(what, [&] {
            show();
            wait(0.3);
            ASSERT_TRUE(windows().topWindow());
            for (const Ref<IWindow>& each : windows().windowsList()) windows().drop(*each);
            wait(0.6);
        });
    }
    void expectFlatScreen(const std::string& name, const std::function<void()>& show,
                          int rounds = ROUNDS) {
        expectFlat(
            name,
            [&] {
                show();
                wait(2.4);
                ASSERT_EQ(screenName(), name);
                goHome();
                timeUntil([this] { return screenName() == "home" && isClear(); });
            },
            rounds);
    }
};

TEST_F(EnduranceTest, Windows) {
    auto& messages = get<model::display::IErrorMessage>();
    expectFlatWindow("error", [&] { messages.requestNoInternet(true); });
    expectFlatWindow("connection", [&] { messages.requestNoWebConnection(); });
    expectFlatWindow("failure", [&] { messages.requestNoScreen(); });
    expectFlatWindow("waiting",
                     [&] { get<model::display::IWaitingWindow>().wait(make<PromiseResult>()); });
    expectFlatWindow("confirm", [&] { injector().create<Ask>()->execute(); });
    expectFlatWindow("logo",
                     [&] { open<StartLogoView>(ui::window_start_logo::create(injector())); });
    expectFlatWindow("settings", [&] { get<ISettingsWindow>().display(); });
    expectFlatWindow("language", [&] { get<ILanguageChooseWindow>().display(); });
    expectFlatWindow("input", [&] { get<NtfRequestInput>().call(*make<InputRequest>("Lim")); });
    expectFlatWindow("banner", [&] {
        get<model::windows::IBannerWindow>()
            .toDialog(words(), words(), picture())
            ->build(false)
            ->show();
    });
    expectFlatWindow("sun", [&] {
        const auto reward = make<PlainWindow>();
        open<BackgroundDropEffect>(
            get<model::displayAnimation::IDisplayAnimationsFactory>().getCharacter("ui_sun"), true,
            reward->windowResult());
        windows().appendWindow(reward);
    });
    expectFlat("notices", [&] {
        for (const bool big : {false, true}) {
            get<model::displayInformation::IInformationPanel>().display(picture(), words(), big);
        }
        wait(4.3);
    });
}

/// A player who may go everywhere.
class TravelTest : public EnduranceTest {
protected:
    void SetUp() override {
        EnduranceTest::SetUp();
        injector().get<model::profile::IProfilePropertyScale>("level")->setValue(490);
        for (const auto& each : places()) {
            world().getStatus(each)->unlock();
            world().getStatus(each)->open();
        }
        // All trees are full of fruit an hour after they were first seen.
        goRound();
        time_->setUtcMs(time_->utcMs() + 3'600'000);
    }

    /// Once round all places and into a level.
    void goRound() {
        for (const auto& each : places()) {
            world().setLocation(each);
            wait(3);
            listen();
        }
        get<notify::NtfRequestGameScreen>().callLevel(
            get<model::gameLevels::IGameLevels>().mainSequence(), 1);
        wait(3);
        ASSERT_EQ(screenName(), "game");
        goHome();
        timeUntil([this] { return screenName() == "home" && isClear(); });
        wait(1);
        listen();
    }

private:
    model::location::ICurrentLocation& world() const {
        return get<model::location::ICurrentLocation>();
    }
    const std::vector<Ref<model::location::LocationAsset>>& places() const {
        return get<model::location::LocationAssetsList>().list();
    }
    /// Taps through whatever somebody has to say meanwhile.
    void listen() {
        const Point middle{stage().stageWidth() / 2, stage().stageHeight() / 2};
        for (int i = 0; i < 60 && isOpen(); ++i) tapAt(middle);
    }
};

/// Only the pictures of one place are there at a time.
TEST_F(TravelTest, OneRound) {
    expectFlat(
        "places", [this] { goRound(); }, 1);
}

TEST_F(EnduranceTest, Screens) {
    const auto play = [this] { tap(*stage().findByName("#game_button")); };
    expectFlatScreen("game", play, 1);

    // That pictures go with their screen is seen by now. Decoding them each time would take
    // minutes.
    const auto pictures = injector().create<model::display::ScreenResources>();
    for (const char* each : {"system_home", "location_1", "location_bush"}) {
        pictures->addAtlasGroup(each);
    }
    pictures->start();
    wait(2);
    expectFlatScreen("game", play);
}

}  // namespace
}  // namespace view
