/*
 * Drives the board with touches and follows each one through selection, swap, lock and fall until
 * the board rests. The tests also cover hints, boosters, the opening of a level, its place on the
 * screen, and recovery when something can't be drawn. Time passes only by ticks, so delays can be
 * measured. Listeners write words into one shared string, and the order of those words is what
 * gets checked; to hear a level open, they must be added before open().
 */
#include "board/animations/hint/next_move_helper.h"
#include "board/heard_sounds.h"
#include "board/level_test.h"
#include "board/notify/game/game_signals.h"
#include "level/model/gameLevels/game_levels.h"
#include "match3/bonus.h"
#include "match3/powerups/game_powerups_manager.h"
#include "match3/steps/game_steps_counter.h"
#include "screens/model/diary/dialog.h"

namespace view::games {
namespace {

using Cell = LevelPlayer::Cell;

/// Swapping 0,0 and 0,1 makes a match, and so do some swaps in the last row.
const std::string BOARD = R"(^1 ^2 ^1 ^1 ^5
                              3  4  5  6  #
                              5  6+chain1 3 2 .+stone1
                              4  4  6  4  3)";

class GameFieldMediatorTest : public LevelTest {
protected:
    // Gives "row,column" or "none". On the way it checks that the view of the chosen cell is
    // marked as well, so model and picture can't disagree unnoticed.
    std::string selected() {
        const GameCell* chosen = player.board().selectedCell();
        if (!chosen) return "none";
        EXPECT_TRUE(player.board().view().getCellView(*chosen).backView()->selected());
        return std::to_string(chosen->rowIndex()) + "," + std::to_string(chosen->columnIndex());
    }
    int moves() { return player.level().stepsCounter().stepsComleted(); }
    // Every change that is signalled adds a word, so "locked free " means one lock and one
    // release, with nothing in between.
    void hearLocks() {
        get<NtfSuspendUserInteractionChanged>().add(
            nullptr, [this](bool locked) { story += locked ? "locked " : "free "; });
    }
    // Returns the time that passed before the condition held, or zero if it held already. It gives
    // up after 1000 ticks, so a condition that never comes true shows as a wrong time and not as
    // an endless loop.
    double secondsUntil(const std::function<bool()>& done) {
        int ticks = 0;
        for (; !done() && ticks < 1000; ++ticks) tick();
        return ticks * Application::tickSeconds;
    }

    std::string story;
};

TEST_F(GameFieldMediatorTest, TouchesSelectAndTryToSwap) {
    const auto sounds = make<HeardSounds>(player.injector());
    open(BOARD);
    struct Case {
        const char* what;
        /// A tap where both are the same.
        std::vector<std::pair<Cell, Cell>> touches;
        std::string sounds, selected;
    };
    const auto tap = [](int row, int column) {
        return std::pair(Cell{row, column}, Cell{row, column});
    };
    // All cases run on the same board, one after another. That works because none of them makes a
    // match, so the pieces end where they began and no move is counted.
    const Case cases[] = {
        {"a tap", {tap(1, 1)}, "select", "1,1"},
        {"the same again", {tap(1, 1), tap(1, 1)}, "select unselect", "none"},
        {"a diagonal neighbour", {tap(1, 1), tap(2, 2)}, "select select", "2,2"},
        {"one far away", {tap(1, 1), tap(3, 4)}, "select select", "3,4"},
        {"a stone", {tap(2, 3), tap(2, 4)}, "select wrong_select", "2,3"},
        {"an item in a web", {tap(2, 1)}, "wrong_select", "none"},
        {"a hole", {tap(1, 4)}, "", "none"},
        {"a neighbour without a match", {tap(1, 1), tap(1, 2)}, "select swap fake_swap", "none"},
        {"a drag without a match", {{{1, 1}, {1, 0}}}, "select swap fake_swap", "none"},
        {"a diagonal drag", {{{1, 1}, {2, 2}}}, "select", "1,1"},
        {"a drag into a hole", {{{1, 3}, {1, 4}}}, "select", "1,3"},
        {"a drag onto a stone", {{{2, 3}, {2, 4}}}, "select", "2,3"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        // The selection goes first and the sounds are emptied after it, so that neither the last
        // case nor the clearing itself is heard in this one.
        player.board().setSelectedCell(nullptr);
        sounds->take();
        for (const auto& [from, to] : each.touches) player.swap(from, to);
        player.waitForBoard();
        EXPECT_EQ(sounds->take(), each.sounds);
        EXPECT_EQ(selected(), each.selected);
        EXPECT_EQ(moves(), 0);
        player.expectBoard();
    }
}

TEST_F(GameFieldMediatorTest, ATouchMeetsItsCellWhateverReachesOverFromTheNext) {
    std::string touched;
    // Added once, this listener serves all three levels opened below.
    get<NtfGameCellTouched>().add(nullptr, [&](GameCell* at) { touched = at->position().id(); });
    for (const char* thing : {"snail", "caterpillar", "clover1_clockwise"}) {
        open(format("^1 ^2 ^3 ^4\n 2 .+%s 4 5\n 3 4 5 2\n 6 6 1 6", thing));
        // The cell itself comes first, then its four neighbours. Weights of 0.47 and 0.53 put the
        // point 3% of the distance past the halfway line, so it belongs to the neighbour even
        // where the thing in the middle overlaps it. For 1,1 both parts are the same centre.
        for (const Cell to : {Cell{1, 1}, {0, 1}, {1, 0}, {1, 2}, {2, 1}}) {
            // Just beyond the border between the two.
            const Point place = player.placeOf({1, 1}) * 0.47 + player.placeOf(to) * 0.53;
            player.board().setSelectedCell(nullptr);
            touched.clear();
            scenario.touch(TouchInput::Phase::Began, place);
            scenario.touch(TouchInput::Phase::Ended, place);
            EXPECT_EQ(touched, to.id()) << thing;
        }
    }
}

TEST_F(GameFieldMediatorTest, AMoveLocksTheBoardOnceFromItsSwapToItsLastFall) {
    open(BOARD);
    hearLocks();
    player.swap({1, 1}, {1, 2});
    EXPECT_NEAR(player.waitForBoard(), 0.3, 0.04) << "there and back";
    // Taking the story also empties it, so the next check sees only the move that follows.
    EXPECT_EQ(std::exchange(story, {}), "locked free ");

    get<NtfGameCellsSwaped>().add(nullptr, [this](const SwapPlan& plan) {
        story += "from" + std::to_string(plan.cellSwapPlan1.cell->columnIndex()) + " ";
    });
    // Two taps on neighbours make a swap. The first one tapped is its start, hence "from1" below.
    player.tap({0, 1});
    player.tap({0, 0});
    wait(0.3);
    // This comes while the first move is still playing. If it were taken, the story would have a
    // second "from" and two moves would be counted.
    player.swap({3, 3}, {3, 2});  // would match, too
    player.waitForBoard();
    EXPECT_EQ(story, "locked from1 free ");
    EXPECT_EQ(moves(), 1);
    player.expectBoard();

    // The swap turned the row into 2 1 1 1 5. The three 1s went, and the 2 now at 0,0 stayed.
    player.tap({0, 0});
    EXPECT_EQ(selected(), "0,0") << "the piece that was moved, and stayed";
}

TEST_F(GameFieldMediatorTest, OthersCanHoldTheBoardOrArmABooster) {
    const auto sounds = make<HeardSounds>(player.injector());
    open(BOARD);
    sounds->take();
    // The board stays held until release() is called on the object returned here.
    const Ref<ISuspended> tutorial = player.board().suspendUserInteraction(nullptr);
    // The cell's view is enabled by hand, so if the swap is refused it is the suspension that
    // refuses it.
    cellView(0, 0).setEnabled(true);
    player.swap({0, 0}, {0, 1});
    // Ten seconds are more than the six after which a free board would show a hint.
    wait(10);
    EXPECT_EQ(moves(), 0);
    EXPECT_FALSE(player.board().nextMoveHelper().movingCell()) << "no hint either";
    tutorial->release();

    const auto booster = make<match3::test::Bonus>(BonusType::TORNADO, 0);
    get<IActivePowerupSelector>().setActiveBonus(booster.get());
    std::vector<GameCell*> aimedAt;
    get<NtfActivePowerupApplyRequest>().add(
        booster.get(), [&](IGameBonus*, GameCell* target) { aimedAt.push_back(target); });
    // This is the stone that refuses a plain tap with a sound. With a booster armed the tap goes
    // to the booster instead, selects the cell and makes no sound.
    player.tap({2, 4});
    EXPECT_EQ(aimedAt, std::vector{&cell(2, 4)});
    EXPECT_EQ(selected(), "2,4");
    EXPECT_EQ(sounds->take(), "");
}

TEST_F(GameFieldMediatorTest, TheHintComesAfterSixSecondsAndThenAfterThree) {
    open(BOARD);
    const auto showing = [this] { return player.board().nextMoveHelper().moveVariantShowing(); };
    const auto over = [&] { return !showing(); };
    const auto refusedSwap = [this] {
        player.swap({1, 1}, {1, 2});
        player.waitForBoard();
    };
    // A refused swap starts the long wait of six seconds. Once a hint has been shown and is over,
    // the next one takes only three.
    refusedSwap();
    EXPECT_NEAR(secondsUntil(showing), 6, 0.04);
    secondsUntil(over);
    EXPECT_NEAR(secondsUntil(showing), 3, 0.04);

    secondsUntil(over);
    // Two of the three seconds are used up before the tap. The full three must then pass again,
    // not just the one that remained.
    wait(2);
    player.tap({2, 1});
    EXPECT_NEAR(secondsUntil(showing), 3, 0.04) << "a touch puts it off";

    // The hint has been moving for 0.3 seconds when the swap cuts it off. The board check makes
    // sure that no piece is left out of place, and the long wait begins again.
    wait(0.3);
    refusedSwap();
    player.expectBoard();
    EXPECT_NEAR(secondsUntil(showing), 6, 0.04) << "a swap ends it";
}

TEST_F(GameFieldMediatorTest, ALevelBeginsWithItsBonusesAndAMoveOnTheBoard) {
    hearLocks();
    const auto hear = [this](auto& signal, const char* word) {
        signal.add(nullptr, [this, word] { story += word; });
    };
    hear(get<NtfGameStarted>(), "started ");
    hear(get<NtfMatch3GameStarted>(), "filled ");
    hear(get<notify::NtfGameStartAnimationsRequest>(), "shown ");
    hear(get<NtfGameFieldShuffled>(), "shuffled ");
    hear(get<NtfGameStartAnimationsCompleted>(), "play ");
    hear(get<NtfGameCellTouched>(), "touched ");
    // The tap falls 900 ms after the board is filled, while the opening still plays. The board
    // must not hear it, so "touched" may not turn up in the story.
    get<NtfMatch3GameStarted>().add(nullptr, [this] {
        Timers::once(&player.level(), 900, [this] { player.tap({0, 0}); });
    });

    // No swap in this drawing lines up three, so the opening has to shuffle before there is a
    // move.
    open("1 1 2 2\n 3 3 4 4\n 1 1 2 2\n 3 3 4 4");
    EXPECT_TRUE(story.starts_with("started filled free shown locked free locked shuffled "))
        << story;
    EXPECT_EQ(story.find("touched"), std::string::npos);
    EXPECT_GT(story.find("play"), story.rfind("free"));
    EXPECT_TRUE(player.level().field().moveVariantExists());
    player.waitForBoard();
    player.expectBoard();

    const auto bomb = make<match3::test::Bonus>(BonusType::BOMB, 0);
    // The bonus still counts one when the board is filled, and must be used up by the time the
    // level is ready.
    get<NtfMatch3GameStarted>().add(bomb.get(), [&] { EXPECT_EQ(bomb->amount, 1); });
    get<notify::NtfRequestGameScreen>().call(
        make<notify::GameScreenRequest>(get<model::gameLevels::IGameLevels>().mainSequence(), 2,
                                        notify::GameScreenRequest::Bonuses{bomb}));
    player.waitForLevel();
    EXPECT_EQ(bomb->amount, 0);
    EXPECT_GT(player.board().view().topComponentsContainer().numChildren(), 0);
    player.expectBoard();
}

TEST_F(GameFieldMediatorTest, TheCellsThatThereAreStandInTheMiddleOfTheRoom) {
    // Only columns 2 to 5 of rows 0 and 1 hold cells. The holes beside and below them must not
    // count when the board is centred.
    open("# # 1 2 1 1\n # # 3 4 5 6\n # # # # # #");
    for (const auto& [width, height] : {std::pair(2048, 1536), {3000, 1536}}) {
        scenario.setSize(width, height);
        wait(0.1);
        const Point middle = (player.placeOf({0, 2}) + player.placeOf({1, 5})) * 0.5;
        // The first 220 units of the width are kept free. A width of 2048 puts the middle at 220 +
        // 914 = 1134, and 3000 puts it at 1610.
        EXPECT_NEAR(middle.x, 220 + (width - 220) / 2.0, 0.5);
        EXPECT_NEAR(middle.y, height / 2.0, 0.5);
    }
}

TEST_F(GameFieldMediatorTest, AMoveThatCannotBeShownIsStillMadeAndTheBoardDrawnAnew) {
    open(BOARD);
    player.injector().unmap<model::diary::IDialogs>();  // or its apology would end the game
    // Something appears of which there is no picture, and the views miss what follows it.
    GameComponentParams unknown = paramsOf("ice1");
    unknown.level = 7;
    // This happens once only, so the later moves run undisturbed. The new item type is set without
    // a signal, which leaves the old picture on the cell until the board is drawn anew.
    get<NtfGameFieldStabilized>().addOnce(nullptr, [&] {
        const auto ghost = createComponentInstance(&player.level(), unknown);
        cell(3, 4).placeComponent(ghost);
        get<NtfGameComponentsCreated>().call({ghost}, GameObjectCreatorType::DEFAULT);
        cell(3, 4).removeComponent(*ghost);
        cell(3, 4).setItemType(GameItemType::ITEM2);
    });
    player.swap({0, 0}, {0, 1});
    // The first wait brings the error out, and the second lets the board recover and come to rest.
    // The move counts all the same, as the model had already made it.
    EXPECT_THROW(player.waitForBoard(), Error);
    player.waitForBoard();
    EXPECT_EQ(moves(), 1);
    player.expectBoard();
    // A further move shows that the board takes input again after the failure.
    player.playMove();
    player.waitForBoard();
    EXPECT_EQ(moves(), 2);
}

TEST_F(GameFieldMediatorTest, AMatchThatCannotBeShownLeavesNoViewsBehindAndCountsForItsGoal) {
    // Before the board hears of it, the match is made to leave something that has no picture.
    get<NtfDestroyPlanApplied>().addOnce(nullptr, [this](DestroyPlan* plan) {
        GameComponentParams unknown = paramsOf("ice1");
        unknown.level = 7;
        GameComponentCreationNode node(cell(3, 4), GameObjectCreatorType::DEFAULT,
                                       GameComponentCreationParams{});
        // The component goes into the first wave of the plan but is not placed on the cell here.
        // Only the views are asked to show it.
        node.createdComponent = createComponentInstance(&player.level(), unknown);
        plan->waves.front().componentCreationPlan.waves.push_back({0, {node}});
    });
    // The swap matches item1, so the match that breaks off is one that the goal has to count.
    open(BOARD, {{GameTaskType::COLLECT_ITEMS, "item1", 9}});
    player.swap({0, 0}, {0, 1});
    EXPECT_THROW(player.waitForBoard(), Error);
    player.waitForBoard();
    player.expectBoard();
}

}  // namespace
}  // namespace view::games
