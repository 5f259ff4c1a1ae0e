/*
 * Plays made-up levels while the weekly crown event runs, and checks how crowns are won, kept,
 * lost and shown. The fixture moves to a Monday and lets the event begin, and play() then reports
 * a level's start, moves and result as a real game would. The count is read from the saved
 * variables, so it can be checked after the event itself has gone. A last, separate test steps an
 * icon animation through frames of uneven length.
 */
#include "board/notify/game/game_signals.h"
#include "events/model/weeklyEventsCrown/crown_event.h"
#include "player/model/profile/profile_test.h"
#include "screens/view/effects/add_steps_icon_animation.h"
#include "screens/view/windows/window_roles.h"

namespace model::weeklyEventsCrown {
namespace {

/// A level that ends as the test says.
class PlayedLevel final : public gameStatus::IGame {
public:
    PlayedLevel(Ref<gameLevels::ILevelId> id) : id_(std::move(id)) {}

    Ref<gameLevels::ILevelId> levelId() const override { return id_; }
    Ref<ITrigger> isGameBeenStarted() const override { return started; }
    Ref<ITrigger> isGameCompleted() const override { return completed; }
    Ref<IAsyncResult> result() const override { return outcome; }
    void leaveGame() override {}
    void replayGame() override {}

    // The triggers and the promise are public so that a test decides when the level starts, what
    // comes out and when it is completed.
    const Ref<Trigger> started = make<Trigger>();
    const Ref<Trigger> completed = make<Trigger>();
    const Ref<PromiseResult> outcome = make<PromiseResult>();

private:
    const Ref<gameLevels::ILevelId> id_;
};

/// A level of a trip.
class LevelElsewhere final : public gameLevels::ILevelId {
public:
    // The name differs from that of the main road, so results here must leave the crowns alone.
    std::string sequenceId() const override { return "elsewhere"; }
    int index() const override { return 1; }
    std::string fileFullPath() const override { return {}; }
    Ref<ILevelId> getNextLevel() const override { return nullptr; }
    Ref<ILevelId> getPrevLevel() const override { return nullptr; }
    const gameLevels::ILevelInfo& levelInfo() const override { return *info_; }

private:
    const Ref<gameLevels::ILevelInfo> info_ = make<gameLevels::JustLevelInfo>();
};

class CrownsTest : public profile::ProfileTest {
protected:
    void SetUp() override {
        ProfileTest::SetUp();
        scale("level").setValue(45);
        // Crowns begin from Monday to Wednesday, so the fixture first has to get there.
        comeBackAfter(4 * 24 * 60 * MINUTE);  // a Monday
        wait(1.1);
        begin();
    }
    // The returned list is not needed; asking for it lets a due event begin.
    void begin() const { injector().get<weeklyEvents::IWeeklyEventsFacade>()->activeEventsList(); }

    using Result = gameStatus::GameResult;
    // The level has to be in the slot and started before its moves are reported, and the result
    // comes before the completion. A null result leaves it without an end, like a game that was
    // broken off. Without an id, level 45 of the main road is played.
    void play(int moves, Result* result, const Ref<gameLevels::ILevelId>& id = nullptr) {
        const auto level = make<PlayedLevel>(id ? id : make<gameLevels::LevelId>(45));
        const auto open = injector().get<gameStatus::IGameStatusSlot>()->startGame(*level);
        level->started->setTriggerValue(true);
        for (int i = 0; i < moves; ++i) injector().get<match3::NtfGameStepCompeted>()->call();
        if (result) {
            level->outcome->complete(result);
            level->completed->setTriggerValue(true);
        }
        open->release();
    }
    int crowns() const {
        return injector().get<variables::IVariables>("crown_event")->readIntDef("crown_steps", 0);
    }
    // Null as long as leaving the current level would cost nothing.
    Ref<displayImage::IImage> warning() const {
        const auto main = injector().get<gameLevels::IGameLevels>()->mainSequence();
        return main->getLeaveLevelPopupAlert(*main->currentLevel());
    }
};

TEST_F(CrownsTest, AreWonInARowAndLostAtOnce) {
    const Ref<gameLevels::ILevelId> elsewhere = make<LevelElsewhere>();
    // The rows build on each other. Two wins give 2; leaving without a move and playing elsewhere
    // change nothing; another win gives 3, which is the most there can be. Leaving after one move
    // takes all of them, and so does running out of shuffles.
    const struct {
        int moves;
        Result* result;
        Ref<gameLevels::ILevelId> level;
        int crowns;
    } levels[] = {
        {5, Result::SUCCESS, nullptr, 1},
        {5, Result::SUCCESS, nullptr, 2},
        {0, Result::JUST_LEAVE, nullptr, 2},  // he has only looked at it
        {7, Result::NO_MORE_STEPS, elsewhere, 2},
        {7, Result::SUCCESS, elsewhere, 2},
        {5, Result::SUCCESS, nullptr, 3},
        {5, Result::SUCCESS, nullptr, 3},
        {1, Result::JUST_LEAVE, nullptr, 0},
        {5, Result::SUCCESS, nullptr, 1},
        {5, Result::NO_MORE_SHUFFLE_VARIANTS, nullptr, 0},
    };
    for (const auto& each : levels) {
        play(each.moves, each.result, each.level);
        EXPECT_EQ(crowns(), each.crowns);
    }
}

TEST_F(CrownsTest, StayWithTheirEventAndAreLostWithALevelThatTheGameNeverFinished) {
    play(5, Result::SUCCESS);
    EXPECT_FALSE(warning());
    comeBackAfter(MINUTE);
    wait(1.1);
    EXPECT_EQ(crowns(), 1);

    play(1, nullptr);
    // One move has been made and no result came, so the warning is there at once, but the crown is
    // lost only on the next return.
    EXPECT_TRUE(warning());
    comeBackAfter(MINUTE);
    wait(1.1);
    EXPECT_EQ(crowns(), 0);

    // This win brings the count back to 1, so the 0 a week later can only come from the new event.
    play(5, Result::SUCCESS);
    comeBackAfter(7 * 24 * 60 * MINUTE);
    wait(1.1);
    begin();
    EXPECT_EQ(crowns(), 0);
}

TEST_F(CrownsTest, ALevelStillCountsWhenTheTimeRunsOutInIt) {
    play(5, Result::SUCCESS);
    const auto level = make<PlayedLevel>(make<gameLevels::LevelId>(45));
    const auto open = injector().get<gameStatus::IGameStatusSlot>()->startGame(*level);
    level->started->setTriggerValue(true);
    // Four days are more than the three of the event, so it ends while the level is still open in
    // the slot.
    moveClock(4 * 24 * 60 * MINUTE);
    injector().get<time::IServerTime>()->appendMs(4 * 24 * 60 * MINUTE);
    wait(1.1);
    EXPECT_FALSE(injector().has<ICrownEvent>());
    EXPECT_FALSE(injector().has<character::IAnimationPlayerProvider>());
    // The event is no longer bound, yet the result of a level that began in its time still raises
    // the count from 1 to 2.
    level->outcome->complete(Result::SUCCESS);
    EXPECT_EQ(crowns(), 2);
    open->release();
}

TEST_F(CrownsTest, DontComeToWhoeverHasWonAllLevels) {
    const auto road = injector().get<gameLevels::IGameLevels>()->mainSequence();
    // One past the last index means that no level is left. A week later another event would be
    // due, but it must not begin.
    road->updateIndex(road->maxLevelIndex() + 1);
    comeBackAfter(7 * 24 * 60 * MINUTE);
    wait(1.1);
    begin();
    EXPECT_FALSE(injector().has<ICrownEvent>());
}

/// The button of the banner is a play button, and how it sounds tells what has become of the
/// crowns.
TEST_F(CrownsTest, TheirBannerAsksForALevelAsThePlayButtonDoes) {
    // A sound is expected only if the count has changed: the first look finds no crowns, the win
    // brings one, the third row changes nothing, and the defeat takes it away.
    const struct {
        int moves;
        Result* result;
        const char* sound;
    } levels[] = {{0, Result::JUST_LEAVE, ""},
                  {5, Result::SUCCESS, "crown_won"},
                  {0, Result::JUST_LEAVE, ""},
                  {5, Result::NO_MORE_STEPS, "crown_lost"}};
    arriveHome();
    int asked = 0;
    injector().get<notify::NtfGameButtonClicked>()->add(nullptr, [&] { ++asked; });
    for (const auto& each : levels) {
        // Closes whatever windows are open, waiting after each, since another may follow.
        // Otherwise the top window below might not be the banner.
        for (; view::IWindow* greeting = windows().topWindow(); wait(2)) windows().drop(*greeting);
        play(each.moves, each.result);
        // Set back just before the banner opens, so that the check counts the clicks of this row
        // alone.
        asked = 0;
        injector().get<ICrownEvent>()->displayBanner();
        wait(1);
        // The cast gives null for a window without a sound of its own, and that counts as an empty
        // name.
        const auto* fanfare =
            dynamic_cast<view::IWindowWithPresentationSound*>(windows().topWindow());
        EXPECT_EQ(fanfare ? fanfare->windowPresentationSoundName() : "", each.sound);
        tap("#button_confirm");
        EXPECT_EQ(asked, 1);
    }
}

TEST(AddStepsIconAnimationTest, SwellsWaitsAndFliesToItsEndHoweverLongAFrameTakes) {
    const struct {
        double after, scale, x;
        // The times add up to 0.5, 0.9, 1.6 and 1.7 seconds: the icon grows, stays large in its
        // place, shrinks at the target and is then completed. The scale may be off by 0.3, but the
        // position has to be right.
        int completed;
    } moments[] = {{0.5, 1.4, 100, 0}, {0.4, 1.48, 100, 0}, {0.7, 0.29, 300, 0}, {0.1, 0, 300, 1}};
    const auto sign = make<Quad>(10, 10);
    sign->setPosition(100, 100);
    int completed = 0;
    const auto flight = make<view::AddStepsIconAnimation>(sign.get(), Point{300, 20});
    flight->onComplete = [&] { ++completed; };
    // Time that passes before enableOnce() must not count, or the first moment would come a second
    // too late.
    flight->advanceTime(1);
    EXPECT_EQ(sign->scale(), 1) << "not enabled";
    flight->enableOnce();
    for (const auto& each : moments) {
        flight->advanceTime(each.after);
        EXPECT_NEAR(sign->scale(), each.scale, 0.3);
        EXPECT_NEAR(sign->x(), each.x, 0.01);
        EXPECT_EQ(completed, each.completed);
    }
    // Enabled again, the animation gets a single frame of ten seconds. It must still reach its end
    // exactly and report completion once more, not several times.
    flight->enableOnce();
    flight->advanceTime(10);
    EXPECT_EQ(sign->scale(), 0);
    EXPECT_EQ(sign->y(), 20);
    EXPECT_EQ(completed, 2);
}

}  // namespace
}  // namespace model::weeklyEventsCrown
