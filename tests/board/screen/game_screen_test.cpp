/*
 * Checks what surrounds the board: the layout at several screen sizes, the hiding of panels, the
 * goals, the coins at the end and the moves counter. The tests open a level, send the
 * notifications or counter changes that play would cause, and read the resulting texts, places and
 * scales from the clip. Time is virtual, so the waits between the checks fix how long each
 * animation may take. Several checks also watch whether an animation holds back the board's queue.
 */
#include "board/heard_sounds.h"
#include "board/level_test.h"
#include "board/screen/game_view.h"
#include "board/screen/moves_counter.h"
#include "board/screen/task_views.h"
#include "match3/steps/game_steps_counter.h"
#include "ui/game_gui.h"

namespace view::games {
namespace {

class GameScreenTest : public LevelTest {
protected:
    ui::game_gui& clip() { return get<IGameView>().clip(); }
    AnimationQueue& queue() { return player.board().animationQueue(); }
    // Measured in the clip's own coordinates, so the results can be compared with its fixed
    // margins at any window size.
    Rectangle placeOf(const DisplayObject* object) { return object->bounds(clip().clip()); }

    /// What a goal reads, or "done".
    std::string goal(const std::string& id) {
        DisplayObject& entry = scenario.find("#task_" + id);
        const auto& count = dynamic_cast<TextField&>(*entry.findByName("#task_text"));
        const auto& mark = dynamic_cast<Container&>(*entry.findByName("#complete_icon_container"));
        // The mark has one child exactly when the number is hidden, so a goal can't show both or
        // neither.
        EXPECT_EQ(mark.numChildren(), count.visible() ? 0 : 1);
        return count.visible() ? count.text() : "done";
    }
    /// What the moves counter reads: "12", or "ui_moves_3".
    std::string moves() {
        // Both displays go into one string. If the number and a picture were visible together, it
        // would read like "5ui_moves_5" and fail the comparison.
        std::string shown = clip().steps_count()->visible() ? clip().steps_count()->text() : "";
        for (const Ref<DisplayObject>& each : clip().less5stepsGroup()->children()) {
            if (clip().less5stepsGroup()->visible() && each->visible()) shown += each->name();
        }
        return shown;
    }

    const std::string board = "^1 ^2 ^1 ^1\n 3 4 5 6\n 4 4 6 4";
};

TEST_F(GameScreenTest, FitsEveryScreen) {
    open(board,
         {{.id = "item1", .count = 9}, {.id = "item2", .count = 9}, {.id = "item3", .count = 9}});
    for (const auto& [x, y] : {std::pair(2048, 1536), {1366, 768}, {2340, 1080}, {900, 1200}}) {
        SCOPED_TRACE(x);
        scenario.setSize(x, y);
        wait(0.1);
        const Rectangle screen = clip().clip()->ownBounds();
        // The board gets all to the right of a 220 wide strip: a clip 1366 wide leaves it 1146.
        EXPECT_EQ(placeOf(clip().game_container()),
                  (Rectangle{220, 0, screen.width - 220, screen.height}));
        EXPECT_LE(placeOf(clip().informationPanel()).bottom(), screen.height - 250);
        EXPECT_NEAR(placeOf(clip().blenderPanel()).bottom(), screen.height - 10, 0.01);

        const Rectangle background = placeOf(clip().background_image());
        // The smaller overhang must be zero, so the picture covers the screen and fits one side
        // exactly. At 2048 by 1536 over a screen of 2048 by 1152 the overhangs are 0 and 384.
        EXPECT_NEAR(std::min(background.width - screen.width, background.height - screen.height), 0,
                    1);
        EXPECT_NEAR((background.centre() - screen.centre()).length(), 0, 1);
        EXPECT_NEAR(clip().background_image()->scaleX(), clip().background_image()->scaleY(), 1e-6);

        const Rectangle list = placeOf(clip().tasks_list());
        EXPECT_GE(placeOf(&scenario.find("#task_item1")).y, list.y - 1);
        EXPECT_LE(placeOf(&scenario.find("#task_item3")).bottom(), list.bottom() + 1);
    }
}

TEST_F(GameScreenTest, TheBoardAndItsPanelsMakeRoomWhileAnybodyWantsIt) {
    open(board);
    const auto shown = [this] {
        // The scale is rounded to thousandths, so that tuples can be compared exactly: 1.331
        // becomes 1331.
        return std::tuple(clip().game_container()->visible(), clip().informationPanel()->visible(),
                          clip().blenderPanel()->visible(),
                          std::round(clip().background()->scale() * 1000));
    };
    const Ref<ISuspended> first = get<IGameView>().gameInterfaceHideRequest().suspend(nullptr);
    const Ref<ISuspended> second = get<IGameView>().gameInterfaceHideRequest().suspend(nullptr);
    // The second request is still held, so the panels must stay hidden until it is released too.
    first->release();
    wait(1.1);
    EXPECT_EQ(shown(), std::tuple(false, false, false, 1331));
    second->release();
    wait(1.1);
    EXPECT_EQ(shown(), std::tuple(true, true, true, 1000));
}

TEST_F(GameScreenTest, GoalsCountWhatTheyAreTold) {
    open(board, {{.id = "item1", .count = 3}, {.id = "item2", .count = 3}});
    int completed = 0;
    get<NtfTaskCompletedViewUpdated>().add(&player.level(), [&] { ++completed; });
    // The counts are subtracted: item1 goes 3, 2, 4, 1 and then 0, which reads "done". A finished
    // goal stays done even when -1 would raise it again, and 5 taken from the 3 of item2 stops at
    // done.
    const std::tuple<const char*, int, const char*> steps[] = {
        {"item1", 1, "2"},    {"item1", -2, "4"},    {"item1", 3, "1"},
        {"item1", 1, "done"}, {"item1", -1, "done"}, {"item2", 5, "done"},
    };
    int told = 0;
    for (const auto& [id, count, shown] : steps) {
        get<NtfRequestUpdateTaskView>().call(
            {.taskID = id, .count = count, .onComplete = [&] { ++told; }});
        EXPECT_EQ(goal(id), shown);
    }
    EXPECT_EQ(completed, 2);
    EXPECT_EQ(told, 4) << "each icon pulses once, and the others don't wait for it";
    // No goal of this level has this id, so the request must be harmless.
    get<NtfRequestUpdateTaskView>().call({.taskID = "ice", .onComplete = [&] { ++told; }});
    wait(0.2);
    EXPECT_NEAR(get<ITaskViewList>().getTaskView("item1")->taskIcon().scale(), 1.3, 0.06);
    // With the 0.2 seconds already waited, a pulse lasts about 0.3 seconds and is near its peak of
    // 1.3 after two thirds of it.
    EXPECT_NEAR(player.waitForBoard(), 0.1, 0.04);
    // The four told at once and the two that waited for a pulse make six. The request for "ice"
    // adds none.
    EXPECT_EQ(told, 6);
}

TEST_F(GameScreenTest, WhatIsCollectedFliesToItsGoalBeforeItCounts) {
    open(board, {{.id = "item1", .count = 9}});
    const Point icon =
        get<ITaskViewList>().getTaskView("item1")->taskIcon().bounds(nullptr).centre();
    const Container& sky = get<ITaskViewList>().flyAnimationContainer();
    const auto own = make<Quad>(296, 296);
    // The first round gives no object, so the view has to supply the picture; the second sends the
    // caller's own.
    for (const Ref<DisplayObject>& given : {Ref<DisplayObject>(), Ref<DisplayObject>(own)}) {
        // Read anew in each round, because the first one has already lowered the count.
        const std::string before = goal("item1");
        get<NtfRequestUpdateTaskView>().call({.taskID = "item1",
                                              .flyObject = true,
                                              .flyGlobalStartPosition = icon + Point{6 * 148, 0},
                                              .objectToFly = given,
                                              .scaleObject = true});
        // The flight ends between 0.55 and 0.65 seconds: the goal is unchanged here and has moved
        // on after the next wait.
        wait(0.55);
        EXPECT_EQ(sky.numChildren(), 1);
        EXPECT_EQ(goal("item1"), before);
        // The flight holds back the release of animations but leaves the player free to act.
        EXPECT_TRUE(queue().animationReleaseSuspended());
        EXPECT_FALSE(player.board().userInteractionSuspended());
        wait(0.1);
        EXPECT_NE(goal("item1"), before);
        player.waitForBoard();
    }
    EXPECT_FALSE(own->visible());
    // The quad of 296 ends at half its size, 148, hidden and with its origin on the icon.
    EXPECT_NEAR(own->scale(), 0.5, 1e-6);
    EXPECT_NEAR((own->localToGlobal({}) - icon).length(), 0, 1);
}

TEST_F(GameScreenTest, CoinsTakeThePlaceOfTheGoals) {
    open(board, {{.id = "item1", .count = 9}});
    const auto throwCoin = [this] {
        get<NtfGameCompleteCoinsRewardUpdateRequest>().call({player.placeOf({1, 1})});
    };
    // The first place pays 40, and 2 for a move.
    get<ITaskViewList>().hideTasksView();
    // The change from goals to coins runs without occupying the queue.
    EXPECT_FALSE(queue().playing());
    throwCoin();
    throwCoin();
    // Coins count when they land: the text stays at 40 during the flight, and two coins of 2 then
    // make 44.
    EXPECT_EQ(clip().endGameCoinsCounter()->text(), "40");
    EXPECT_GT(player.waitForBoard(), 0.5);
    EXPECT_EQ(clip().endGameCoinsCounter()->text(), "44");
    wait(1.7);
    EXPECT_EQ(clip().tasks_list()->alpha(), 0);
    EXPECT_EQ(clip().coinsContainer()->alpha(), 1);
    player.expectBoard();
}

TEST_F(GameScreenTest, TheLastFiveMovesThrobAndAreAnnouncedOnce) {
    // Has to exist before the level is opened, because objects made earlier keep the sound system
    // they got.
    const auto sounds = make<HeardSounds>(player.injector());
    open(board, {}, 6);
    GameStepsCounter& steps = player.level().stepsCounter();
    const DisplayObject& last = get<GameStepsMediator>().lastStepsCounterView();
    EXPECT_EQ(moves(), "6");
    // Drops the sounds of opening the level.
    sounds->take();

    steps.spendSteps(1);
    EXPECT_EQ(moves(), "ui_moves_5");
    EXPECT_TRUE(sounds->take().starts_with("less_than_5_steps_left"));
    // The picture swings between 0.7 and 1: it is full size after 0.7 seconds and small again 0.95
    // seconds later.
    EXPECT_NEAR(last.scale(), 0.7, 1e-6);
    wait(0.7);
    EXPECT_NEAR(last.scale(), 1, 1e-6);
    EXPECT_EQ(dynamic_cast<TextField&>(scenario.find("#text")).text(), "Only 5 moves left!");
    wait(0.95);
    EXPECT_NEAR(last.scale(), 0.7, 1e-6);
    // Lets the announcement pass, so that the sounds collected from here on belong to the steps
    // below.
    wait(5);
    sounds->take();

    steps.spendSteps(1);
    EXPECT_EQ(moves(), "ui_moves_4");
    // 4 and 3 make 7, which brings the number back. Spending 2 reaches five again, and the picture
    // returns without a second announcement.
    steps.addSteps(3, false);
    EXPECT_EQ(moves(), "7");
    steps.spendSteps(2);
    EXPECT_EQ(moves(), "ui_moves_5");
    EXPECT_EQ(sounds->take(), "");

    // The argument is the figure to show, not an amount to add: the text goes from 5 to 8, not 13.
    get<GameStepsMediator>().updateStepsAdd(8);
    wait(0.5);
    EXPECT_EQ(moves(), "8");
    EXPECT_NEAR(clip().stepsContainer()->scale(), 1.2, 1e-6);
}

}  // namespace
}  // namespace view::games
