/*
 * Plays chains of one-hour quests, built as XML by the tests, and follows them through waiting,
 * running, being missed and being done. timedXml() and lastXml() write the quests of a chapter,
 * play() starts the game with them, and state() turns what the chapter's group reports into one
 * word to compare. Time passes either in the open game with passHours() or between two games with
 * beAwayForHours(), and the two differ: a quest that runs out while the player is away counts as
 * missed only on his return. References taken before a return belong to the earlier game, so the
 * tests look things up again.
 */
#include "events/model/questsTimedChain/show_timed_quests_events.h"
#include "events/view/questsTimedChain/timed_quest_panel_view.h"
#include "player/model/inventory/inventory_item.h"
#include "services/model/time/time.h"
#include "story/model/quests/quests_test.h"

namespace model::questsTimedChain {
namespace {

using quests::IQuest;

class TimedChainTest : public quests::QuestsTest {
protected:
    static constexpr double HOUR = 60 * MINUTE;

    /// A quest of an hour with one task, which comes after `delay` hours.
    static std::string timedXml(const std::string& name, const std::string& chapter, int delay = 0,
                                const std::string& inside = {}) {
        // The quest always has a task "t" of two steps, so step(2) finishes it and a single step()
        // leaves it at 1 of 2. Whatever is given as `inside` comes before that task.
        std::string xml = "<chapter>" + chapter +
                          "</chapter><commonCoinsReward>20</commonCoinsReward>"
                          "<eventDuration units='hour'>1</eventDuration>" +
                          inside;
        // Without a delay the element is left out altogether, not written as 0.
        if (delay > 0)
            xml += "<eventStartDelay units='hour'>" + std::to_string(delay) + "</eventStartDelay>";
        return quests::questXml(name, xml + quests::stepsXml("t", 2), "timed_event");
    }
    // Ends a chapter. A chapter needs exactly one such quest and at least one common quest
    // besides, or reading the bunch fails.
    static std::string lastXml(const std::string& name, const std::string& chapter) {
        return timedXml(name, chapter, 0, "<finalInChain>TRUE</finalInChain>");
    }

    // The game stays open, so the local clock and the server time have to move together. The wait
    // gives the timers, which tick once a second, a chance to see it.
    void passHours(double hours) {
        moveClock(hours * HOUR);
        injector().get<model::time::IServerTime>()->appendMs(hours * HOUR);
        wait(1.1);
    }
    // The clock moves between closing and playing the same XML again, so no timer runs during the
    // absence.
    void beAwayForHours(double hours) {
        close();
        moveClock(hours * HOUR);
        play(xml_);
        wait(1.1);
    }
    ITimedGroup& group(const std::string& chapter) const {
        return *injector().get<ITimedGroup>(chapter);
    }
    /// How a quest stands: "waits", "runs", "missed", "done" or "".
    std::string state(const std::string& name) const {
        const auto asset = cast<TimedQuestAsset>(record(name));
        const ITimedGroup& own = group(asset->chapter->name());
        std::string state;
        // Being missed is asked first, so a missed quest reads "missed" even if its delay timer is
        // running as well.
        if (own.isQuestFaulted(*asset))
            state = "missed";
        else if (own.getQuestDelayTimer(*asset)->isRunning())
            state = "waits";
        // These are appended and not chosen, so a quest in two states at once gives a word such as
        // "waitsruns" and fails the comparison.
        if (own.isQuestRunning(*asset)) state += "runs";
        if (own.isQuestCompleted(asset)) state += "done";
        return state;
    }
    Lines states(const Lines& names) const {
        Lines all;
        for (const std::string& each : names) all.push_back(state(each));
        return all;
    }
};

TEST_F(TimedChainTest, QuestsComeOneAfterAnotherAndTheirChaptersToo) {
    play(quests::bunchXml("gnomes", "timed_chain",
                          timedXml("a", "gnomes_1") + timedXml("z", "gnomes_2", 5) +
                              timedXml("b", "gnomes_1", 2) + lastXml("c", "gnomes_1") +
                              lastXml("y", "gnomes_2")));
    // Listed by chapter, while the XML mixes the two chapters: the order within a chapter counts,
    // not the place in the whole bunch.
    const Lines all = {"a", "b", "c", "z", "y"};
    EXPECT_EQ(injector().get<ITimedQuestsList>()->groups().size(), 2u);
    EXPECT_EQ(states(all), (Lines{"runs", "", "", "", ""}));
    step(2);
    EXPECT_EQ(closeOf(quest("a")), "true");
    EXPECT_EQ(states(all), (Lines{"done", "waits", "", "", ""}));
    passHours(1.9);
    EXPECT_EQ(state("b"), "waits");
    // The delay of b is 2 hours. After 1.9 it still waits, and 1.9 + 0.2 = 2.1 is past it, so the
    // delay also runs while the game is closed.
    beAwayForHours(0.2);
    EXPECT_EQ(states(all), (Lines{"done", "runs", "", "", ""}));

    step(2);
    closeOf(quest("b"));
    EXPECT_EQ(state("c"), "runs");
    // The last quest of a chapter runs without being among the active quests of the list.
    EXPECT_EQ(injector().get<ITimedQuestsList>()->activeQuests().length(), 0);
    step(2);
    closeOf(quest("c"));
    // With c the first chapter is complete, and only then does the delay of 5 hours before z
    // begin.
    EXPECT_EQ(states(all), (Lines{"done", "done", "done", "waits", ""}));
    EXPECT_TRUE(group("gnomes_1").completed()->triggerValue());
}

TEST_F(TimedChainTest, WhoMissesAQuestCanTryItAgainAfterAsLongARest) {
    play(quests::bunchXml("gnomes", "timed_chain",
                          timedXml("a", "gnomes_1") + lastXml("c", "gnomes_1")));
    const Ref<IQuest> first = quest("a");
    const int before = nuts().amount();
    step();
    // The hour of the quest is now over with one step of two done.
    passHours(1);
    EXPECT_EQ(state("a"), "missed");
    EXPECT_EQ(running(), Lines{});
    // The reference from before the hour ran out is still usable: it refuses to close and keeps
    // its progress of 1, while the stored record is already gone.
    EXPECT_EQ(closeOf(first), "Already closed");
    EXPECT_EQ(first->tasks()[0]->progress(), 1) << "its window may still show it";
    EXPECT_FALSE(injector().get<variables::IVariables>("quest")->hasKey("gnomes/a"));

    // Half an hour is less than the rest of one hour, so the quest can't be tried again yet.
    beAwayForHours(0.5);
    EXPECT_EQ(state("a"), "missed");
    // However long he stays away, its hour begins when he is back.
    beAwayForHours(70);
    EXPECT_EQ(state("a"), "runs");
    EXPECT_EQ(quest("a")->tasks()[0]->progress(), 0);
    // One that ran out meanwhile is missed only now, so that he hears of it.
    beAwayForHours(70);
    EXPECT_EQ(state("a"), "missed");
    EXPECT_EQ(nuts().amount(), before);
}

TEST_F(TimedChainTest, NobodyIsAskedForLevelsWhoHasWonThemAll) {
    play(quests::bunchXml(
        "gnomes", "timed_chain",
        timedXml("a", "gnomes_1") + timedXml("b", "gnomes_1") + lastXml("c", "gnomes_1")));
    const Ref<gameLevels::ILevelsSequence> road =
        injector().get<gameLevels::IGameLevels>()->mainSequence();
    // One past the last index means that all levels are won. Quest a already runs and can still be
    // finished, but b must not follow it.
    road->updateIndex(road->maxLevelIndex() + 1);
    step(2);
    closeOf(quest("a"));
    EXPECT_EQ(running(), Lines{});
    comeBack();
    EXPECT_EQ(running(), Lines{});

    // The game has got more levels.
    const auto longer = injector().get<gameLevels::IGameLevels>()->mainSequence();
    // Back on the last index there is a level to play again, and b starts at once, with no wait or
    // return in between.
    longer->updateIndex(longer->maxLevelIndex());
    EXPECT_EQ(state("b"), "runs");
    // The party asks for none.
    longer->updateIndex(longer->maxLevelIndex() + 1);
    step(2);
    closeOf(quest("b"));
    EXPECT_EQ(state("c"), "runs");
}

TEST_F(TimedChainTest, ASecondTryHasNoTicksOfTheFirst) {
    play(quests::bunchXml("gnomes", "timed_chain",
                          timedXml("a", "gnomes_1") + lastXml("c", "gnomes_1")));
    const Ref<questTasks::IQuestTask> task = quest("a")->tasks()[0];
    const Ref<settings::ISettingsIO> seen = injector().get<variables::IVariables>("quest");
    // Leaves the mark that a first try would have stored for this task. The row must go by the
    // task itself and hide its tick until the two steps are done.
    seen->writeBool(task->id() + "_panel_check", true);
    const auto row = injector().create<view::questsTimedChain::QuestTimedTaskRewardView>(
        task, Ref<ITrigger>(StaticTrigger::TRUE), seen);
    EXPECT_FALSE(row->findByName("#done")->visible());
    step(2);
    EXPECT_TRUE(row->findByName("#done")->visible());
}

TEST_F(TimedChainTest, WhatIsDoneInTimeIsPaidOnceHoweverLateThePlayerComes) {
    play(quests::bunchXml("gnomes", "timed_chain",
                          timedXml("a", "gnomes_1") + lastXml("c", "gnomes_1")));
    const int before = nuts().amount();
    step(2);
    // The task is done but the quest was not closed, so the return has to settle it: three hours
    // later a is done, its 20 nuts are paid and c has begun.
    beAwayForHours(3);
    EXPECT_EQ(states({"a", "c"}), (Lines{"done", "runs"}));
    EXPECT_EQ(nuts().amount(), before + 20);
    comeBack();
    EXPECT_EQ(nuts().amount(), before + 20);
}

TEST_F(TimedChainTest, ATaskThatIsDonePaysOnceEvenWhenItsQuestIsMissed) {
    const std::string bomb = "<rewardItem>powerup_bomb</rewardItem>";
    play(quests::bunchXml(
        "gnomes", "timed_chain",
        timedXml("a", "gnomes_1", 0, quests::stepsXml("u", 1, bomb)) + lastXml("c", "gnomes_1")));
    const auto bombs = [this] {
        return injector()
            .get<inventory::InventoryItemAssetsList>()
            ->getAsset("powerup_bomb")
            ->itemInstance()
            ->amount();
    };
    const int before = bombs();
    // One step completes "u", which asks for one, but leaves "t" at 1 of 2. So the quest is missed
    // after its hour while the bomb of "u" is still due.
    step();
    beAwayForHours(2);
    EXPECT_EQ(state("a"), "missed");
    // Further returns must not hand out the bomb again.
    for (int day = 0; day < 2; ++day) {
        comeBack();
        EXPECT_EQ(bombs(), before + 1);
    }
}

TEST_F(TimedChainTest, AChapterNeedsACommonQuestAndOneThatIsTheLast) {
    // Gives the message of the error, or an empty string when the bunch is accepted. No text is
    // found in an empty string, so an accepted bunch fails the checks below.
    const auto refusal = [this](const std::string& quests) -> std::string {
        try {
            read<TimedQuestBunchAsset>(quests::bunchXml("gnomes", "timed_chain", quests));
        } catch (const Error& error) {
            return error.what();
        }
        return {};
    };
    play(quests::bunchXml("gnomes", "timed_chain",
                          timedXml("a", "gnomes_1") + lastXml("c", "gnomes_1")));
    // A last quest alone leaves the chapter without common quests. Two last quests give "has 2
    // values", and none gives "has 0 values".
    EXPECT_NE(refusal(lastXml("x", "gnomes_1")).find("is empty"), std::string::npos);
    EXPECT_NE(
        refusal(timedXml("x", "gnomes_1") + lastXml("y", "gnomes_1") + lastXml("z", "gnomes_1"))
            .find("has 2 values"),
        std::string::npos);
    EXPECT_NE(refusal(timedXml("x", "gnomes_1")).find("has 0 values"), std::string::npos);
}

}  // namespace
}  // namespace model::questsTimedChain
