/*
 * Tests how dialogs and diary pages are read, begun, shown and stored, partly with small pieces of
 * XML and partly with the game's own data. The XML is read as an asset and, where the game has to
 * find it, mapped in the injector before the handles that react to events are created. From there
 * events, taps and homecomings drive the game, and wait() gives windows time to open and pages
 * time to land. The last tests go through the game's files for missing poses, pictures,
 * translations and labels.
 */
#include "story/dialogs.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "datafiles/model/script/script_context.h"
#include "home/model/location/current_location.h"
#include "player/model/profile/property_scale.h"
#include "rewards/model/offersDaily/daily.h"
#include "rewards/view/drop/drop_effect_view.h"
#include "screens/model/displayImage/no_image.h"
#include "screens/module/display/flyaway/fly_away_effect.h"
#include "services/model/events/game_events.h"
#include "services/model/questsGoals/quest_goal.h"
#include "story/model/diary/dialog_starters.h"
#include "story/model/diary/page_givers.h"
#include "story/view/diary/diary_window.h"
#include "utils/subscribe/subscribe_value.h"

namespace model::diary {
namespace {

class StoryDialogsTest : public DialogsTest {
protected:
    Ref<DialogController> run(const std::string& lines) {
        return read<DialogAsset>(lines)->createController(true);
    }
    // "diary_page_text:a" gives "a". Without a colon find() returns npos, npos + 1 wraps round to
    // 0, and the text comes back whole, so an empty one stays empty.
    static std::string said(const Ref<DialogController>& dialog) {
        const std::string text = dialog->currentReplic()->render();
        return text.substr(text.find(':') + 1);
    }
    // Call it before creating the handle that is to listen, so that the signal can be found under
    // its name by then.
    Ref<events::IGameEventSignal> eventNamed(const std::string& name) {
        const auto signal = injector().create<events::GameEventSignal>(name);
        injector().map<events::IGameEventSignal>(name).toValue(signal);
        return signal;
    }
    Ref<IDiary> useDiary(const std::string& pages) {
        use<DiaryAssetsList>("<Diary name='user'><picture/>" + pages + "</Diary>");
        // A list that was already made would keep the game's own diary, so the singleton is mapped
        // anew and made from the new assets on the next get. Wrong data throws on the way, which
        // the test of refused data relies on.
        injector().unmap<IDiaryList>();
        injector().map<IDiaryList>().toSingleton();
        return get<IDiaryList>().user();
    }
    static std::string page(const std::string& name, const std::string& more) {
        return "<Page name='" + name + "'><chapter/>" + more + "</Page>";
    }
    /// And far enough in the story to be greeted at home.
    void reachLevel(int level) {
        injector().get<profile::IProfilePropertyScale>("level")->setValue(level);
        injector().get<questsGoals::IQuestGoal>("game_welcome_screen_offers")->suspend(nullptr);
        get<offersDaily::IDaily>().suspendForDisplay(nullptr);
    }
    // Pages drop when the player arrives at home, so the player has to leave first. The waits let
    // both journeys and the start of the drop pass.
    void comeHome() {
        travel();
        wait(3);
        goHome();
        wait(4);
    }
};

TEST_F(StoryDialogsTest, ListenersHearOfLinesAndCanHoldThem) {
    // Four lines: "mute" has no text, and "a" and "b" share the label x, which shows whether its
    // listeners are called a second time.
    const auto dialog = run(line("a", "<label>x</label>") + "<Replic><label>mute</label></Replic>" +
                            line("b", "<label>x</label><label>y</label>") + line("c"));
    std::string heard;
    Ref<ITrigger> left;
    Ref<ISuspended> held;
    dialog->addLabelEnterListener(nullptr, "x", [&](auto&, auto&) { heard += "now "; })
        ->addLabelEnterListener(nullptr, "y", [&](auto&, auto& trigger) { left = trigger; })
        ->addLabelListener(nullptr, "x", [&](auto&, auto& next) { held = next.suspend(nullptr); })
        ->addLabelListener(nullptr, "mute", [&](auto&, auto&) { heard += "mute "; })
        ->addListener(nullptr, [&](auto&, auto&) { heard += ". "; })
        ->addCompleteListener(nullptr, [&] { heard += "over"; });
    // No line has the label z, so waiting for it is refused at once instead of being in vain.
    EXPECT_THROW(dialog->addLabelListener(nullptr, "z", [](auto&, auto&) {}), Error);

    // The first call reaches the listener of x, which holds the dialog. The second call and the
    // skip then find it inactive and change nothing, nor are they made up for after the release.
    dialog->next();
    dialog->next();
    dialog->skip();
    EXPECT_FALSE(dialog->active());
    EXPECT_EQ(said(dialog), "a");
    // Goes on from "a" through the line without text, which needs no call of its own, and stops at
    // "b".
    held->release();
    EXPECT_EQ(said(dialog), "b");
    EXPECT_FALSE(left->triggerValue());
    // "b" has the label x as well, but its listener had its one call at "a", so nothing holds the
    // dialog here.
    dialog->next();
    EXPECT_TRUE(left->triggerValue());
    dialog->addListener(nullptr, [](auto&, auto&) { throw Error("clumsy"); });
    // The error of a listener reaches the caller, yet the dialog is not stuck: the next call ends
    // it, without calling the listeners of "c" again.
    EXPECT_THROW(dialog->next(), Error);
    dialog->next();
    // "now" comes while the listener is added, as "a" is already the current line. Then there is
    // one dot for each of the four lines, with "mute" after the dot of its own line.
    EXPECT_EQ(heard, "now . . mute . . over");
    EXPECT_EQ(said(dialog), "");
    EXPECT_TRUE(run("")->completedStatus()->triggerValue());
}

TEST_F(StoryDialogsTest, ALineTakesThePlayerToItsPlaceWhoseGuideSpeaks) {
    // Left open, so that each use can add more to the line before closing it.
    const std::string guide =
        "<Replic><character>fairy_or_witch_or_spirit</character><text>a</text>";
    EXPECT_EQ(run(guide + "</Replic>")->currentCharacter()->id(), "fairy");
    useDiary("");
    // The line can take the player only to a place that is open, so the level is raised and the
    // places are unlocked first.
    reachLevel(200);
    for (const auto& each : get<location::LocationAssetsList>().list()) {
        get<location::ICurrentLocation>().getStatus(each)->unlock();
        get<location::ICurrentLocation>().getStatus(each)->open();
    }
    travel();
    wait(3);
    const auto dialog = run(guide + "<navigate>home world_1_location_5</navigate></Replic>");
    // The dialog stays inactive until the player has arrived. Only then does the place decide
    // which of the three speaks: the witch here, where the fairy spoke before.
    EXPECT_FALSE(dialog->active());
    wait(3);
    EXPECT_EQ(screenName(), "home");
    ASSERT_TRUE(dialog->active());
    EXPECT_EQ(dialog->currentCharacter()->id(), "witch");
}

TEST_F(StoryDialogsTest, DataThatNamesWhatIsNotThereIsRefused) {
    // Each piece of XML goes with the name that the error must mention. The one with "repeats"
    // lacks a name under which the repeats could be counted.
    const std::pair<std::string, std::string> cases[] = {
        {"<character>owl</character>", "owl"},
        {"<dialog>Farewell</dialog>", "Farewell"},
        {"<viewDialog><Replic><character>owl</character></Replic></viewDialog>", "owl"},
        {"<viewDialog>" + line("a", "<diary>user</diary><page>torn</page>") + "</viewDialog>",
         "torn"},
        {"<viewDialog>" + line("a", "<navigate>away</navigate>") + "</viewDialog>", "away"},
        {"<viewDialog><repeats>1</repeats></viewDialog>", "repeatsId"},
        {"<Rule type='hasPage'><diary>user</diary><absentPage>torn</absentPage></Rule>", "torn"},
    };
    for (const auto& [wrong, name] : cases) {
        // Two of the cases mention the page "torn", so each case starts with no mentions left over
        // from the one before.
        injector().unmap<MentionedPages>();
        injector().map<MentionedPages>().toSingleton();
        try {
            useDiary(page("first", wrong));
            // Reached when the wrong data was accepted. The message is examined below, which
            // EXPECT_THROW would not allow.
            ADD_FAILURE() << wrong;
        } catch (const Error& error) {
            EXPECT_TRUE(error.message().starts_with("test.xml")) << error.message();
            EXPECT_NE(error.message().find(name), std::string::npos) << error.message();
        }
    }
}

TEST_F(StoryDialogsTest, EventsBeginDialogsAsOftenAsTheyMayAndTheSenderWaits) {
    struct Sender final : ISubscriptional {
        // Counts how many dialogs hold the sender at the moment; it must be back at 0 when they
        // have been read.
        void subscribe(const Value&) override { ++holds; }
        void unsubscribe(const Value&) override { --holds; }
        int holds = 0;
    };
    const auto sender = make<Sender>();
    injector().map<ISubscriptional>().toValue(sender);
    const auto seen = eventNamed("Seen");
    const std::string onRune = "<Event name='Seen'><arg><value>rune</value></arg></Event>";
    // All three wait for a rune: the first may open once, the second as often as it likes, and the
    // third has a chance of 0.
    use<DialogAssetsList>("<Dialog name='once'><repeats>1</repeats>" + onRune + line("a") +
                          "</Dialog><Dialog>" + onRune + line("b") + "</Dialog><Dialog>" + onRune +
                          "<Rule type='chance'><chance>0</chance></Rule>" + line("c") +
                          "</Dialog>");
    const auto starter = injector().create<RegisterDialogEventsHandle>();
    // The stone matches no dialog. The first rune opens "a" and "b", and the second opens "b"
    // alone, since "a" has used up its one repeat.
    for (const auto& [thing, dialogs] : {std::pair{"stone", 0}, {"rune", 2}, {"rune", 1}}) {
        seen->call(thing);
        wait(1);
        EXPECT_EQ(openDialogs(), dialogs);
        EXPECT_EQ(sender->holds, dialogs);
        readToTheEnd();
        EXPECT_EQ(sender->holds, 0);
    }
    EXPECT_EQ(injector().get<variables::IVariables>("dialogRepeats")->readInt("once"), 1);
}

TEST_F(StoryDialogsTest, AScriptWaitsForItsDialog) {
    const auto scripts = read<script::ScriptAssetsList>(
        "<Script on='use'><Command call='ShowDialog'><Arg>Nothing</Arg></Command>"
        "<Command call='ShowDialog'><Arg>Item_power_hint</Arg></Command></Script>");
    const Ref<ITrigger> through =
        scripts->apply("use", injector(), make<journal::IEventContext>(""));
    wait(1);
    // The script has gone past "Nothing" and waits at the second command until that dialog is
    // closed, which takes one tap.
    EXPECT_FALSE(through->triggerValue());
    tap("#next");
    EXPECT_TRUE(through->triggerValue());
}

TEST_F(StoryDialogsTest, AnEventGivesAPageWhoseRulesHoldAndItsDialogIsSpoken) {
    const auto found = eventNamed("Found");
    const auto diary = useDiary(
        page("page_loc1_arrive", "") +
        page("second",
             "<Event name='Found'/><dialog>Item_power_hint</dialog><showDialog>TRUE</showDialog>"
             "<Rule type='readPage'><diary>user</diary><page>page_loc1_arrive</page></Rule>"
             "<viewDialog>" +
                 line("a") + line("b") + "</viewDialog>"));
    const auto giver = injector().create<RegisterPageEventsHandle>();
    EXPECT_EQ(diary->pagesMax(), 4);
    // The rule asks for the first page, which the diary lacks, so the event gives nothing and is
    // not remembered for later.
    found->call();
    EXPECT_EQ(diary->pagesCount(), 0);
    diary->give(diary->asset()->pages()->list().front());
    // Called twice in a row: the second call finds the page already given and must add neither a
    // page nor a dialog.
    found->call();
    found->call();
    wait(1);
    EXPECT_EQ(diary->pagesCount(), 2);
    EXPECT_EQ(openDialogs(), 1);
    readToTheEnd();

    get<view::NtfRequestDiaryWindow>().call();
    wait(1);
    // The diary opens at the second page, whose button plays its two lines from the start. The
    // page to the left has no dialog and so no button.
    tap("#dialog_button");
    EXPECT_EQ(textOf("#text"), "diary_page_text:a");
    tap("#next");
    tap("#next");
    tap("#page_left");
    EXPECT_FALSE(find("#dialog_button").visible());
}

TEST_F(StoryDialogsTest, RulesAskForPages) {
    const auto diary = useDiary(page("a", "") + page("b", ""));
    // At first, with the page "a", and with "b", too.
    const struct {
        // `held` has one digit for each step. "010" is true only at step 1: at step 0 "a" is
        // missing, and at step 2 the absent "b" is there.
        const char *type, *pages, *held;
    } cases[] = {
        {"hasPage", "", "111"},
        {"hasPage", "<page>a</page><absentPage>b</absentPage>", "010"},
        {"readPage", "<page>a</page><page>b</page>", "001"},
    };
    for (int step = 0; step < 3; ++step) {
        if (step > 0) diary->give(diary->asset()->pages()->list()[static_cast<size_t>(step - 1)]);
        for (const auto& [type, pages, held] : cases) {
            const auto rule = read<rules::RuleAssetsList>(
                std::string("<Rule type='") + type + "'><diary>user</diary>" + pages + "</Rule>");
            EXPECT_EQ(rule->check(), held[step] == '1') << type << pages << " at " << step;
            // A rule can be asked once by check() or followed through an instance, and both must
            // agree at every step.
            const auto followed = rule->createInstance();
            EXPECT_EQ(followed->active()->triggerValue(), held[step] == '1')
                << type << pages << " at " << step;
            followed->release();
        }
    }
}

TEST_F(StoryDialogsTest, PagesComeBackInTheOrderOfTheFile) {
    const auto pages = get<IDiaryList>().user()->asset()->pages()->list();
    EXPECT_EQ(stage().findByName("#diary_button_container")->scaleX(), 0);
    // Given third page first, so that the order of giving differs from the order of the file.
    EXPECT_TRUE(get<IDiaryList>().user()->give(pages[2]));
    EXPECT_TRUE(get<IDiaryList>().user()->give(pages[0]));
    EXPECT_FALSE(get<IDiaryList>().user()->give(pages[2]));
    // A stored page that the diary does not know. After the restart it must be passed over, so the
    // count below is 2 and not 3.
    get<dataStorage::IDataStorage>().proxy().insert<dataStorage::UserDiaryPageRecord>("user",
                                                                                      "torn");
    close();
    arriveHome();
    tap(*stage().findByName("#diary_button"));
    EXPECT_EQ(textOf("#pages_count"), "2 / 2");
    // The diary opens at the last of its pages, which by the order of the file is the third,
    // although it was given first.
    EXPECT_TRUE(textOf("#diary_text").starts_with("The pond"));
    press(Key::Back);
    EXPECT_FALSE(isOpen());
}

TEST_F(StoryDialogsTest, EachQueueDropsItsNextPageOnceThePlayerIsPastItsLevel) {
    // Pages with the same queue name drop one after another, in the order of the file.
    const auto due = [](const char* queue, int level) {
        return "<queue>" + std::string(queue) + "</queue><dropLevel>" + std::to_string(level) +
               "</dropLevel>";
    };
    const auto diary =
        useDiary(page("a1", due("a", 1)) + page("a2", due("a", 4)) + page("a3", due("a", 5)) +
                 page("b1", due("b", 0)) + page("b2", due("b", 1)) +
                 page("c1", due("c", 1) + "<Rule type='chance'><chance>0</chance></Rule>"));
    reachLevel(5);
    // At level 5 the first homecoming drops a1 and the second a2, but a3 needs a level above 5. b1
    // has the drop level 0, does not drop and keeps b2 waiting behind it, and the rule of c1 does
    // not hold.
    for (const int count : {1, 2, 2}) {
        const int before = diary->pagesCount();
        comeHome();
        EXPECT_EQ(isOpen(), count > before);
        EXPECT_EQ(diary->pagesCount(), before) << "not before it lands";
        readToTheEnd();
        wait(1);
        EXPECT_EQ(diary->pagesCount(), count);
        EXPECT_TRUE(canPlay());
    }
}

TEST_F(StoryDialogsTest, APageIsThereOnceThoughTheGameEndsWhileItDrops) {
    // Counts the stored records, where a page saved twice would show.
    const auto pages = [&] {
        return get<dataStorage::IDataStorage>()
            .proxy()
            .list<dataStorage::UserDiaryPageRecord>()
            .items()
            .size();
    };
    reachLevel(2);
    comeHome();
    // Makes sure that the game is closed in the middle of the drop, without which the test would
    // prove nothing.
    ASSERT_EQ(windows().selectWindows<view::drop::DropEffectView>().size(), 1);
    close();
    arriveHome();
    reachLevel(2);
    comeHome();
    press(Key::Back);
    wait(1);
    EXPECT_EQ(pages(), 1);
    EXPECT_EQ(stage().findByName("#diary_button_container")->scaleX(), 1);
}

TEST_F(StoryDialogsTest, TheFirstPageFliesToWhereTheDiaryAppears) {
    reachLevel(2);
    comeHome();
    application_->pressKey({Key::Back});
    Point last;
    // Looks at the stage after every tick, so that `last` ends up with the place where the effect
    // was seen last before it was gone.
    for (int tick = 0; tick < 200; ++tick, wait(Application::tickSeconds)) {
        for (const auto& each : stage().children()) {
            if (cast<module::display::flyaway::FlyAwayEffectView>(each))
                last = each->bounds(nullptr).centre();
        }
    }
    // Measured after the flight, as the button's container has the scale 0 until there is a page.
    const Point diary = stage().findByName("#diary_button")->bounds(nullptr).centre();
    EXPECT_NEAR(last.x, diary.x, 5);
    EXPECT_NEAR(last.y, diary.y, 5);
}

TEST_F(StoryDialogsTest, ARewardWaitsForWhatIsSaidOfItAndThenGoesOnByItself) {
    use<DialogAssetsList>(
        "<Dialog><Event name='DropViewed'><arg><value>rune</value></arg></Event>" + line("a") +
        line("b") + "</Dialog>");
    const auto starter = injector().create<RegisterDialogEventsHandle>();
    int paid = 0;
    const auto rune = make<drop::DropSourceInfo>(displayImage::NoImage::INSTANCE, "rune", true,
                                                 "inventory", [&](auto&) { ++paid; });
    // The same reward twice, so its callback has to run twice.
    get<drop::IDrop>().displayDrop(nullptr, {rune, rune});
    for (int shown = 0; shown < 2; ++shown) {
        wait(3);
        ASSERT_EQ(openDialogs(), 1);
        EXPECT_EQ(textOf("#text"), "diary_page_text:a");
        tapAt({320, 100});
        // Holds in the second round too: neither reward is paid until the dialogs of both have
        // been read. The first tap goes from "a" to "b", and the second closes the dialog.
        EXPECT_EQ(paid, 0);
        tapAt({320, 100});
    }
    wait(3);
    EXPECT_EQ(paid, 2);
    EXPECT_FALSE(isOpen());
    EXPECT_TRUE(canPlay());
}

// ---- What the game's own files say.

void collectLines(XmlElement& element, std::vector<Ref<XmlElement>>& lines) {
    // Takes a Ref of its own, because the caller lets go of the parsed tree right after the call
    // while the lines are used later.
    if (element.name == "Replic") lines.push_back(&element);
    for (const Ref<XmlElement>& child : element.children) collectLines(*child, lines);
}

TEST_F(StoryDialogsTest, EveryLineHasItsPoseAndPicturesAndFitsInEveryLanguage) {
    std::vector<Ref<XmlElement>> elements;
    for (const auto& file : std::filesystem::directory_iterator("asseets/data")) {
        if (file.path().extension() != ".xml") continue;
        std::ostringstream xml;
        xml << std::ifstream(file.path()).rdbuf();
        collectLines(*XmlElement::parse(xml.str()), elements);
    }
    // With too few lines found, the loops below would pass without having checked much.
    ASSERT_GT(elements.size(), 64);
    std::vector<Ref<text::ITextItem>> texts;
    const auto place = make<Container>();
    for (const Ref<XmlElement>& element : elements) {
        const auto each = get<assets::AssetEnvironmentRoot>().read<ReplicAsset>("", *element);
        if (each->hasText()) texts.push_back(each->getText());
        const auto speaker = each->character()->getImage(root().clock())->display(place.get());
        // A line without a state keeps the pose that the speaker has anyway; any other state must
        // be known to the picture.
        EXPECT_TRUE(each->characterState().empty() || speaker->setState(each->characterState()))
            << each->character()->id() << " has no pose " << each->characterState();
        speaker->release();
        for (const std::string& picture : {each->imageBubble(), each->imageBig()}) {
            // Pictures are looked up beside the executable, whereas the data above is read from
            // the working directory.
            const auto file = std::filesystem::canonical("/proc/self/exe").parent_path() /
                              "asseets/images/1x" / (picture + ".png");
            EXPECT_TRUE(picture.empty() || std::filesystem::exists(file)) << file;
        }
    }

    const auto window = ui::dialog_window::create(injector());
    const auto diary = ui::diary_window::create(injector());
    assets::LocalizableTextField& field = *window->text();
    // A field that scales its text could shrink a long line until it fits and so hide the flaw.
    field.setAutoScale(false);
    for (text::Language* language : text::Language::getList()) {
        speak(language);
        for (const Ref<text::ITextItem>& each : texts) {
            field.setLocalizableText(each);
            // A text without a translation shows its key, which begins with "diary_page_text".
            EXPECT_FALSE(field.shownText().starts_with("diary_page_text")) << field.shownText();
            EXPECT_EQ(flawOf(field), "");
        }
        for (const auto& each : get<IDiaryList>().user()->asset()->pages()->list()) {
            diary->diary_text()->setLocalizableText(each->getText());
            EXPECT_FALSE(each->getText()->render().starts_with("diary_page_text")) << each->name();
            EXPECT_EQ(flawOf(*diary->diary_text()), "");
        }
    }
    window->dispose();
    diary->dispose();
}

TEST_F(StoryDialogsTest, LessonsFindTheLabelsThatTheyWaitFor) {
    // Adding a listener for a label that no line has throws, so a label renamed in the data would
    // break the lesson that waits for it.
    const std::pair<const char*, const char*> labels[] = {
        {"Tutorial_chest", "waitForStoreChestWindow"},
        {"Tutorial_match3_item", "counter"},
        {"Tutorial_match3_steps", "steps"},
        {"tutorial_bomb_powerup", "showPowerup"},
        {"tutorial_rune_powerup", "showPowerup"},
        {"tutorial_bomb_rune_powerup", "showPowerup"},
    };
    for (const auto& [dialog, label] : labels) {
        EXPECT_TRUE(get<DialogAssetsList>().getAsset(dialog)->hasLabel(label)) << dialog;
    }
}

}  // namespace
}  // namespace model::diary
