/*
 * Plays whole quest files in a running game and follows quests from their start to their close and
 * over restarts. A test describes bunches in XML and hands them to play(), moves tasks on with
 * step(), closes quests with closeOf() and uses comeBack() to start the game again on the same
 * data. What matters in most tests is what survives that restart: progress, rewards, badges,
 * scenes and variables must be neither lost nor given twice. The last test reads faulty files and
 * checks that the error names the place and the wrong value.
 */
#include "home/model/location/current_location.h"
#include "platform/system/jobs.h"
#include "player/model/inventory/inventory_item.h"
#include "rewards/model/drop/drop_source_info.h"
#include "services/model/events/game_events.h"
#include "services/model/variables/variables.h"
#include "social/model/friends/friends.h"
#include "story/model/quests/quests_test.h"
#include "story/model/questsDecor/quests_decor_assets.h"
#include "story/model/questsNotify/quests_notify.h"

namespace model::quests {
namespace {

using questTasks::IQuestTask;

std::string setXml(const std::string& variable, const std::string& value) {
    return "<SetVariable><variable>" + variable + "</variable><value>" + value +
           "</value></SetVariable>";
}

class LiveQuestsTest : public QuestsTest {
protected:
    Ref<questsGoals::IQuestGoal> goal(const std::string& name) const {
        return injector().get<questsGoals::IQuestGoal>(name);
    }
    // True also while a goal is only held, by a suspend or by a running quest that requests it,
    // and not just when it is reached for good.
    bool reached(const std::string& name) const { return goal(name)->completed()->triggerValue(); }
    std::string variable(const std::string& name) const {
        return injector().get<questsGoals::IQuestVariable>(name)->value();
    }
    int crystals() const { return profile().coins(profile::Currency::SPECIAL)->amount(); }
    questsNotify::IQuestsNotify& badges() const {
        return *injector().get<questsNotify::IQuestsNotify>();
    }
};

TEST_F(LiveQuestsTest, WhatDroppedForAQuestIsPaidThoughTheQuestIsClosed) {
    play(bunchXml("events", "chain",
                  questXml("first",
                           "<questTask type='drop' name='beans'><progressTotal>5</progressTotal>"
                           "<chance>0</chance><itemImage>none</itemImage><giveItems>2</giveItems>"
                           "<inventoryItem>items_magic_beans</inventoryItem></questTask>") +
                      questXml("second", stepsXml("walk", 1))));
    const auto beans =
        injector().get<inventory::InventoryItemAssetsList>()->getAsset("items_magic_beans");
    // Pays a drop as if it had just reached the player. The claim carries the path of bunch, quest
    // and task, so it can be honoured without a running task. Each landing gives two beans, as
    // giveItems says.
    const auto land = [&] {
        injector()
            .get<drop::IDropClaimPayer>("questDrop")
            ->pay({"questDrop", "events/first/beans"}, why_);
    };
    land();
    EXPECT_EQ(beans->itemInstance()->amount(), 2);
    EXPECT_EQ(quest("first")->tasks().front()->progress(), 1);
    // The task stands at 1 of 5, so the quest is closed by force, with true as the second
    // argument.
    closeOf(quest("first"), true);
    wait(0.1);
    land();
    // The second landing still pays, 2 + 2, although the task it was dropped for is over.
    EXPECT_EQ(beans->itemInstance()->amount(), 4);
}

TEST_F(LiveQuestsTest, AChainRunsOneQuestAtATimeAndGoesOnAfterARestart) {
    play(bunchXml("events", "chain",
                  questXml("a", stepsXml("t", 4) + "<commonCoinsReward>20</commonCoinsReward>") +
                      questXml("b", stepsXml("t", 1))));
    EXPECT_EQ(running(), Lines{"a"});
    EXPECT_FALSE(quest("b"));
    step(3);
    // Three steps of four are not enough, so the close is refused and the quest runs on.
    EXPECT_EQ(closeOf(quest("a")), "false");

    comeBack();
    Lines heard;
    // The listeners are added after the restart because they belong to the game that is now
    // running. They write down the order of events for the check below.
    for (const char* name : {"QuestActivated", "QuestCompleted", "QuestClosed",
                             "QuestTaskActivated", "QuestTaskCompleted", "QuestTaskClosed"}) {
        injector().get<events::IGameEventSignal>(name)->add(
            nullptr, [&heard, name](const events::EventArguments& what) {
                heard.push_back(name + (' ' + what.at(0).toText()));
            });
    }
    const Ref<IQuest> first = quest("a");
    const int before = nuts().amount();
    // Three steps were kept over the restart, so 3 + 5 = 8 passes the needed 4 and is not cut down
    // to it. The further step no longer counts, as the task is already complete.
    step(5);
    step(1);
    EXPECT_EQ(first->tasks()[0]->progress(), 8);
    EXPECT_EQ(closeOf(first), "true");
    EXPECT_EQ(closeOf(first), "Already closed");
    EXPECT_EQ(closeOf(quest("a")), "Already closed");
    // The order is part of the contract: the next quest of the chain is already active when
    // listeners hear that the old one is closed.
    EXPECT_EQ(heard, (Lines{"QuestTaskCompleted a/t", "QuestTaskClosed a/t", "QuestCompleted a",
                            "QuestTaskActivated b/t", "QuestActivated b", "QuestClosed a"}));
    EXPECT_EQ(first->tasks()[0]->progress(), 8) << "its window still shows it";
    // The quest object held here keeps its last numbers, but the asset has let go of its task and
    // the stored variables of the quest are removed.
    EXPECT_FALSE(record("a")->tasks->getTaskAt(0)->hasInstance());
    EXPECT_FALSE(injector().get<variables::IVariables>("quest")->hasKey("events/a"));

    comeBack();
    EXPECT_EQ(running(), Lines{"b"});
    EXPECT_EQ(quest("b")->tasks()[0]->progress(), 0);
    // Paid once, in spite of three calls to close and a restart.
    EXPECT_EQ(nuts().amount(), before + 20);
}

TEST_F(LiveQuestsTest, RulesStartAQuestButDontStopItWhileTheyDoPauseATask) {
    const std::string rule = "<Rule type='questGoalCompleted'><goal>game_bushes</goal></Rule>";
    // The bunch named side has a rule of its own and stays shut until quest a is closed. In it,
    // ruled needs the goal to start, and its task needs the same goal to count.
    play(bunchXml("events", "chain", questXml("a", "")) +
         bunchXml("side", "group",
                  "<Rule type='questClosed'><quest>a</quest></Rule>" +
                      questXml("plain", stepsXml("t", 1) + "<autoclose>true</autoclose>") +
                      questXml("ruled", rule + stepsXml("t", 9, rule))));
    EXPECT_EQ(running(), Lines{"a"});
    closeOf(quest("a"));
    EXPECT_EQ(running(), Lines{"plain"});

    // While the goal is held, ruled starts and the first step counts for both quests, which
    // completes plain. After the release the second step finds the task of ruled paused, so its
    // progress stays at 1.
    const Ref<ISuspended> held = goal("game_bushes")->suspend(nullptr);
    step();
    held->release();
    step();
    wait(0.1);
    EXPECT_EQ(running(), Lines{"ruled"});
    comeBack();
    // The goal is no longer reached, yet the quest that was started under it comes back as
    // running.
    ASSERT_EQ(running(), Lines{"ruled"});
    const Ref<IQuestTask> task = quest("ruled")->tasks()[0];
    EXPECT_EQ(task->progress(), 1);
    // Forced progress gets past the paused rule.
    task->forceProgress();
    EXPECT_TRUE(quest("ruled")->allTasksComplted()->triggerValue());
}

TEST_F(LiveQuestsTest, ACloseIsSavedAsOneStepWhateverFailsInIt) {
    const std::string inside =
        "<chapter>chapter_1</chapter><commonCoinsReward>20</commonCoinsReward>";
    play(bunchXml("events", "group", questXml("a", inside) + questXml("b", inside)));
    const int nutsBefore = nuts().amount();
    const int crystalsBefore = crystals();
    closeOf(quest("b"));
    // One of the two quests in the chapter is closed, hence 0.5. The chapter's crystals are paid
    // only with the last one.
    EXPECT_EQ(quest("a")->chapter()->progress(), 0.5);
    EXPECT_EQ(crystals(), crystalsBefore);

    // Lets the saving of the first close settle, so that the mark read next belongs to it and a
    // later change can only come from the second close.
    wait(2);
    const auto lastSave = [] { return File::storage().at("UserCoins.marker").read(); };
    const auto saved = lastSave();
    // Two listeners fail in the midst of the close, one when the coins change and one when the
    // quest is completed. Neither may stop the rest of the close or split its saving.
    injector().get<profile::NtfCoinsChanged>()->addOnce(nullptr, [] { throw Error("journal"); });
    injector().get<NtfQuestCompleted>()->add(nullptr, [] { throw Error("listener"); });
    // Starts as true so that the test also fails if the listener below is not called at all.
    bool savedHalfway = true;
    injector().get<NtfQuestClosed>()->add(nullptr, [&] {
        injector().get<config::NtfDeactivate>()->call();  // saves all that may be saved
        // Writing is done in jobs; they must be finished before the mark is read, or an early save
        // would go unnoticed.
        Jobs::finish();
        savedHalfway = lastSave() != saved;
    });
    EXPECT_EQ(closeOf(quest("a")), "true");
    EXPECT_FALSE(savedHalfway);
    wait(0.1);
    EXPECT_NE(lastSave(), saved);
    // Takes the errors out of the fixture and leaves its list empty, as these two were expected.
    EXPECT_EQ(std::exchange(uncaught_, {}), (Lines{"journal", "listener"}));

    comeBack();
    EXPECT_EQ(running(), Lines{});
    // Both quests paid 20 coins, and the finished chapter added its 20 crystals once.
    EXPECT_EQ(nuts().amount(), nutsBefore + 40);
    EXPECT_EQ(crystals(), crystalsBefore + 20);
}

TEST_F(LiveQuestsTest, AQuestEndsWithoutTheSceneOfAPlaceThatIsShut) {
    play(bunchXml("b", "chain",
                  questXml("q", stepsXml("t", 1) + "<navigateBeforeComplete>world_1_location_3"
                                                   "</navigateBeforeComplete>")));
    // The place named for the ending was not opened in this test, so the quest cannot travel there
    // and must close without the trip.
    wait(1);
    step();
    EXPECT_EQ(closeOf(quest("q")), "true");
}

TEST_F(LiveQuestsTest, AQuestThatAnotherDeviceHasClosedIsNotPaidAgain) {
    play(bunchXml(
        "events", "chain",
        questXml(
            "a",
            "<commonCoinsReward>20</commonCoinsReward><completeGoal>game_bushes</completeGoal>") +
            questXml("b", "")));
    const Ref<IQuest> first = quest("a");
    const int before = nuts().amount();
    // These records are written straight into the table, behind the back of the running quest. The
    // first names a quest that the file does not have; it must do no harm and stays out of the
    // list of closed quests.
    tables().insert<dataStorage::UserCompletedQuestsRecord>("gone/long_ago");
    tables().insert<dataStorage::UserCompletedQuestsRecord>("events/a");
    EXPECT_EQ(closeOf(first), "Already closed");
    EXPECT_EQ(running(), Lines{"b"});
    // The quest's goal still takes effect and the chain moves on to b; only the payment is left
    // out.
    EXPECT_TRUE(reached("game_bushes"));
    EXPECT_EQ(nuts().amount(), before);
    EXPECT_EQ(injector().get<IClosedQuestsList>()->closedQuests().size(), 1u);
}

TEST_F(LiveQuestsTest, GoalsFollowTheQuestsAndTellOfThemselvesOnlyInPlay) {
    // Looks through all texts on the stage for the goal's message, after a short wait for it to
    // appear.
    const auto isTold = [this] {
        wait(0.5);
        bool told = false;
        forEachText(stage(), [&](TextField& each) {
            told |= each.text() == "quest_goal_unlock_message:told";
        });
        return told;
    };
    // Quest a holds told only while it runs, but reaches loc1_kit for good when it closes. Quest b
    // reaches told for good.
    play("<QuestGoal name='told'><unlockMessage>TRUE</unlockMessage></QuestGoal>" +
         bunchXml("events", "chain",
                  questXml("a",
                           "<requestGoal>told</requestGoal><requestGoal>loc1_kit</"
                           "requestGoal><completeGoal>loc1_kit</completeGoal>") +
                      questXml("b", "<completeGoal>told</completeGoal>")));
    EXPECT_FALSE(isTold());
    // The decoration wants loc1_kit reached and told not reached. Both are held while quest a
    // runs, so it shows only after a is closed.
    const Ref<ITrigger> decor =
        read<questsDecor::QuestsDecorAsset>(
            "<QuestsDecor><requestGoal>loc1_kit</requestGoal><requestGoal>!told</requestGoal>"
            "<location>world_1_location_1</location><Position><x>50%</x><y>7</y></Position></"
            "QuestsDecor>")
            ->getGoalsStatus();
    const auto watcher = make<Trigger>();
    // At the close loc1_kit passes from being requested to being completed. Any change signalled
    // on the way would mean that it was lost for a moment.
    goal("loc1_kit")->completed()->triggerSignal().add(watcher.get(), [] {
        ADD_FAILURE() << "it flickers";
    });

    EXPECT_TRUE(reached("told"));
    EXPECT_FALSE(decor->triggerValue());
    closeOf(quest("a"));
    EXPECT_FALSE(reached("told"));
    EXPECT_TRUE(decor->triggerValue());
    // Neither the hold at the start nor its end is announced; the message comes only when quest b
    // completes the goal.
    EXPECT_FALSE(isTold());
    closeOf(quest("b"));
    EXPECT_TRUE(reached("told"));
    EXPECT_TRUE(isTold());
}

TEST_F(LiveQuestsTest, TheLastClosedQuestOfTheBunchSetsAVariable) {
    // In a group both quests run at once, so they can be closed out of their order in the file.
    play(bunchXml("events", "group",
                  questXml("a", setXml("lumForm", "standart")) +
                      questXml("b", setXml("lumForm", "wing") + setXml("lumForm", "junior"))));
    EXPECT_EQ(variable("lumForm"), "junior");
    int changes = 0;
    injector().get<questsGoals::IQuestVariable>("lumForm")->propertyChangedSignal().add(
        nullptr, [&] { ++changes; });
    closeOf(quest("b"));
    closeOf(quest("a"));
    // The place in the bunch decides, not the time of closing: b, the later one, changes junior to
    // wing, and closing a afterwards changes nothing. Of the two values b sets, the first one
    // holds.
    EXPECT_EQ(changes, 1);
    comeBack();
    EXPECT_EQ(variable("lumForm"), "wing");
}

TEST_F(LiveQuestsTest, BadgesSurviveAStartAndThoseSeenStayAway) {
    play(
        bunchXml("events", "group",
                 questXml("seen", stepsXml("t", 9)) + questXml("new", stepsXml("t", 9)) +
                     questXml("quiet", stepsXml("t", 1) + "<display>someTaskCompleted</display>")) +
        bunchXml("last", "group", questXml("medal", stepsXml("t", 1), "achievement")));
    // The quest quiet is displayed only once a task of it is complete, so it has no badge yet.
    EXPECT_EQ(badges().events()->names(), (Lines{"seen", "new"}));
    EXPECT_EQ(badges().achievement()->notifyCount(), 0);
    injector().get<questsNotify::NtfQuestViewed>()->call(*quest("seen"));
    // A name that belongs to no quest; it must be dropped at the next start and not be counted for
    // ever.
    badges().events()->addNotify("of_an_older_version");
    // One step completes the tasks of quiet and medal, which need 1, but not the others, which
    // need 9.
    step();

    comeBack();
    EXPECT_EQ(badges().events()->names(), (Lines{"new", "quiet"}));
    EXPECT_TRUE(badges().isMarker(quest("medal")));
    closeOf(quest("quiet"));
    EXPECT_EQ(badges().events()->names(), Lines{"new"});
}

TEST_F(LiveQuestsTest, RewardsArePaidOnceThoughTheGameEndsBeforeTheirWindow) {
    const std::string five = "<rewardItem>special_pack_5</rewardItem>";
    play(bunchXml(
        "events", "group",
        questXml("medal", stepsXml("first", 1, five) + stepsXml("second", 2, five) + five)));
    const int before = crystals();
    // The closing of the task goes into a queue that the test does not wait for, so the game ends
    // before the reward window has been seen. The second call must not pay again.
    const auto never = make<AsyncQueue>(0);
    step();
    quest("medal")->tasks()[0]->closeTask(*never);
    quest("medal")->tasks()[0]->closeTask(*never);

    comeBack();
    EXPECT_EQ(crystals(), before + 5);
    // The first step also counted for second, which stands at 1 of 2. One more step will complete
    // it.
    EXPECT_EQ(quest("medal")->lastUncomplitedUnclosedTask()->name(), "second");
    step();
    closeOf(quest("medal"));
    comeBack();
    comeBack();
    // Three rewards of 5: the two tasks and the quest itself. The restart in between shows that
    // nothing is paid again once it has been settled.
    EXPECT_EQ(crystals(), before + 15);
}

TEST_F(LiveQuestsTest, ScriptsRunOnceAtTheStartAndOnceAtTheClose) {
    const auto giveOn = [](const std::string& moment, const std::string& item) {
        return "<Script on='" + moment + "'><Command call='giveItem'><Arg>" + item +
               "</Arg><Arg>1</Arg></Command></Script>";
    };
    play(bunchXml("events", "chain",
                  questXml("a", "") + questXml("b", giveOn("start", "special_pack_5") +
                                                        giveOn("close", "special_pack_10"))));
    const int before = crystals();
    // Closing a starts b, whose start script gives the first pack at once.
    closeOf(quest("a"));
    EXPECT_EQ(crystals(), before + 5);
    comeBack();
    EXPECT_EQ(crystals(), before + 5);
    closeOf(quest("b"));
    comeBack();
    // 5 from the start and 10 from the close, with no script run again by either restart.
    EXPECT_EQ(crystals(), before + 15);
}

TEST_F(LiveQuestsTest, TheScenesOfAQuestComeAgainUntilTheyWereSeenToTheirEnd) {
    const auto scene = [](const std::string& moment) {
        return "<" + moment + "><Replic><character>fairy</character><text>event_2</text><text>2" +
               "</text></Replic></" + moment + ">";
    };
    play(
        bunchXml("events", "chain",
                 questXml("a", stepsXml("t", 1) + scene("StartDialog") + scene("CompleteDialog"))));
    // First the scene is left by ending the game, and it has to come again. Then it is tapped
    // through, and after another restart it must stay away. The lambda returns nothing because
    // ASSERT needs that, and a failed ASSERT leaves only the lambda.
    const auto comesUntilSeen = [this] {
        wait(8);
        EXPECT_TRUE(windows().topWindow());
        comeBack();
        wait(8);
        ASSERT_TRUE(windows().topWindow());
        tap("#next");
        wait(2);
        ASSERT_FALSE(windows().topWindow());
        comeBack();
        wait(8);
        EXPECT_FALSE(windows().topWindow());
    };
    comesUntilSeen();
    // The task has not been done, so the close is forced; the same sequence is then played with
    // the closing scene.
    closeOf(quest("a"), true);
    comesUntilSeen();
}

TEST_F(LiveQuestsTest, AMissedEndIsSeenWhereItTookPlace) {
    play(bunchXml("events", "chain",
                  questXml("a",
                           "<navigateBeforeComplete>world_1_location_2</navigateBeforeComplete>"
                           "<CompleteDialog><Replic><character>fairy</character><text>event_2"
                           "</text><text>2</text></Replic></CompleteDialog>")));
    // Both lambdas ask the injector anew at each call, because comeBack() replaces the game and
    // its objects.
    const auto world = [this] { return injector().get<location::ICurrentLocation>(); };
    const auto places = [this] { return injector().get<location::LocationAssetsList>()->list(); };
    // The level is raised to what the place asks for before it is unlocked and opened, since the
    // scene can only be played where the player may go.
    scale("level").setValue(places()[1]->unlockLevel);
    world()->getStatus(places()[1])->unlock();
    world()->getStatus(places()[1])->open();
    wait(8);
    closeOf(quest("a"));
    wait(8);
    EXPECT_EQ(running(), Lines{});
    // Another device knows only that the scene is still to come.
    world()->setLocation(places()[0]);
    wait(1);
    comeBack();
    // The trip does not happen at once: he begins where he was, and is moved only in the wait that
    // follows.
    EXPECT_EQ(world()->location(), places()[0]);
    wait(20);
    EXPECT_EQ(world()->location(), places()[1]);
    EXPECT_TRUE(windows().topWindow());
}

TEST_F(LiveQuestsTest, WhatAQuestShowsWaitsUntilThePlayerIsInHisOwnHome) {
    play(bunchXml("events", "group",
                  questXml("a", stepsXml("t", 1, "<rewardItem>special_pack_5</rewardItem>") +
                                    "<autoclose>true</autoclose>") +
                      questXml("b", "")));
    wait(8);
    const auto friends = injector().get<friends::IFriends>();
    const auto visit = [&] {
        friends->setCurrentFriend(friends->getFriend("offline", "friend_baker"));
        wait(5);
    };
    const int before = crystals();
    visit();
    // Completes the task during the visit. The quest closes by itself and leaves the list, while
    // its reward window is held back until the player is home.
    step();
    wait(5);
    EXPECT_EQ(running(), Lines{"b"});
    EXPECT_FALSE(windows().topWindow());
    friends->setCurrentFriend(nullptr);
    wait(5);
    EXPECT_TRUE(windows().topWindow());

    // What he hands in himself ends the visit first.
    visit();
    // An empty answer means that the close has not been decided yet, for the way home comes first.
    // After the wait the quest is closed and the visit is over.
    EXPECT_EQ(closeOf(quest("b")), "");
    wait(5);
    EXPECT_EQ(running(), Lines{});
    EXPECT_FALSE(friends->currentFriend());
    comeBack();
    // The reward was paid once, although its window came later and the game was restarted.
    EXPECT_EQ(crystals(), before + 5);
}

TEST_F(LiveQuestsTest, ABadFileIsRefusedWithThePlaceAndTheName) {
    play("");
    const auto inQuest = [](const std::string& inside) {
        return bunchXml("b", "chain", questXml("q", inside));
    };
    // A task's error gives the place from the outside in: source, bunch, quest, task. An error
    // about the bunch itself ends its place with the colon right after the bunch.
    const std::string here = R"(test, questBunch "b", quest "q")";
    const std::string inTask = here + R"(, questTask "t")";
    // The last two cases clash between two bunches and so name only the source: a quest name may
    // occur once in the whole file, and a variable may be set by one bunch only.
    const struct {
        std::string xml, place, name;
    } cases[] = {
        {bunchXml("b", "heap", ""), R"(test, questBunch "b":)", "heap"},
        {bunchXml("b", "chain", questXml("q", "", "saga")), here, "saga"},
        {inQuest("<questTask type='dance' name='t'/>"), inTask, "dance"},
        {inQuest("<display>loud</display>"), here, "loud"},
        {inQuest("<chapter>chapter_0</chapter>"), here, "chapter_0"},
        {inQuest("<requestGoal>flying</requestGoal>"), here, "flying"},
        {inQuest("<completeGoal>flying</completeGoal>"), here, "flying"},
        {inQuest(setXml("weather", "rain")), here, "weather"},
        {inQuest("<navigateBeforeComplete>moon</navigateBeforeComplete>"), here, "moon"},
        {inQuest("<Rule type='openedLocation'><locationClass>moon</locationClass></Rule>"), here,
         "moon"},
        {inQuest(stepsXml("t", 1, "<Rule type='questClosed'><quest>nosuch</quest></Rule>")), inTask,
         "nosuch"},
        {inQuest("<questTask type='produceRecipe' name='t'><recipe>soup</recipe></questTask>"),
         inTask, "soup"},
        {inQuest("<unlockInventoryItem>unicorn</unlockInventoryItem>"), here, "unicorn"},
        {inQuest(stepsXml("t", 1, "<rewardItem>unicorn</rewardItem>")), inTask, "unicorn"},
        {inQuest(stepsXml("t", 1, "<startDialog>Gossip</startDialog>")), inTask, "Gossip"},
        {inQuest("") + bunchXml("c", "chain", questXml("q", "")), "test",
         "Дублирование имени квеста q"},
        {inQuest(setXml("lumForm", "wing")) +
             bunchXml("c", "chain", questXml("r", setXml("lumForm", "wing"))),
         "test", "Variable lumForm already in b but c"},
    };
    for (const auto& each : cases) {
        // Stays empty if the file is accepted, and an empty text fails the check below. Errors of
        // another type are not caught here and fail the test too.
        std::string error;
        try {
            read<QuestBunchAssetsList>("<quests>" + each.xml + "</quests>");
        } catch (const DataError& refused) {
            error = refused.what();
        }
        // The place has to stand at the very start, while the wrong name may be anywhere in the
        // message.
        EXPECT_TRUE(error.starts_with(each.place) && error.find(each.name) != std::string::npos)
            << each.xml << '\n'
            << error;
    }
}

}  // namespace
}  // namespace model::quests
