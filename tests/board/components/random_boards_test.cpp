/*
 * Plays random boards and checks that what is drawn agrees with the model once each board has come
 * to rest. A board starts as a mixed level, is given random goals, and then takes up to ten moves,
 * some made while pieces still fly and others after everything has settled. One seeded Random
 * supplies the level, the goals, the player's seed and the moves in turn, so an extra draw
 * anywhere changes all that comes after it. Another test leaves boards in mid-move and compares
 * which objects are alive before and after.
 */
#include "board/level_test.h"
#include "board/model/gameStatus/game_status.h"
#include "living.h"
#include "match3/random_levels.h"
#include "match3/steps/game_steps_counter.h"
#include "optimized.h"

namespace view::games {
namespace {

using enum GameTaskType;

/// Goals for some of what lies on the board, so that things fly to the panel as well as vanish
/// without it. The first is out of reach, and keeps the level from being won.
void addGoals(LevelAsset& level, Random& random) {
    const GameTaskAsset possible[] = {
        {CLEAR_CELLS, "typed_cell", -1, true},
        {CLEAR_CELLS, "ice", -1, true},
        {CLEAR_CELLS, "chain", -1, true},
        {CLEAR_CELLS, "boards", -1, true},
        {CLEAR_CELLS, "ivy", -1, true},
        {CLEAR_CELLS, "stone"},
        {CLEAR_CELLS, "moss"},
        {CLEAR_CELLS, "honey"},
        {CLEAR_CELLS, "totem"},
        {CLEAR_CELLS, "radish", -1, true},
        {CLEAR_CELLS, "duck"},
        {COLLECT_ALL_LADYBUGS, "ladybug"},
        {OPEN_ALL_CHESTS, "chest"},
        {COMPLETE_FROG_TRAIL, "frog"},
        {MOVE_DOWN_COMPONENTS, "snail", 3},
        {MOVE_DOWN_COMPONENTS, "caterpillar", 3},
        {COLLECT_COMPONENTS_BY_COUNT, "thorn", 2},
        {COLLECT_TRANSFORMING_BY_GAME_ITEM_COMPONENTS, "rainbow_flower", 2},
        {COLLECT_TRANSFORMING_BY_GAME_ITEM_COMPONENTS, "chameleon", 2},
        {COLLECT_COMPONENTS_BY_COUNT, "blender", 3},
        {COLLECT_ALL_RABBIT_IN_BUSHES, "rabbit_in_bushes", 1},
        {FILL_GAME_FIELD_WITH_WATER, "water"},
    };
    // A goal fits when some cell holds a component of its name. A component with a hidden rabbit
    // is passed over even if the name is right.
    const auto isThere = [&](const GameTaskAsset& goal) {
        return std::ranges::any_of(level.cells, [&](const GameCellAsset& cell) {
            return std::ranges::any_of(cell.gameComponents, [&](const GameComponentParams& each) {
                return nameOf(each.componentType) == goal.id && !each.hasHiddenRabbit;
            });
        });
    };
    // The assignment also drops any tasks the mixed level came with.
    level.tasks = {{COLLECT_ITEMS, "item1", 999}};
    for (const GameTaskAsset& each : possible) {
        // The draw is made only for things that are there, so how many numbers are used up depends
        // on the level.
        if (isThere(each) && random.below(2) == 0) level.tasks.push_back(each);
    }
}

/// Each share of the boards can run in a process of its own.
class RandomBoardsOnScreen : public LevelTest, public testing::WithParamInterface<int> {
public:
    // Serves both as the number of parameters and as the stride between boards. The two must
    // agree, or boards would be left out or played twice.
    static constexpr int shares = 10;

protected:
    /// A board may run out of moves.
    bool over() { return player.status().isGameCompleted()->triggerValue(); }

    /// A quick player moves while things still fly and fade.
    void waitForInput() {
        // A finished game ends the wait too, whether or not the lock has gone. A failed assertion
        // leaves only this function, and play() goes on to its own checks.
        for (int ticks = 0; player.board().userInteractionSuspended() && !over(); ++ticks) {
            ASSERT_LT(ticks, 60 * 60) << "the board stays locked";
            tick();
        }
    }

    // Goals, limit and seed must all be set before the level opens. The limit of 99 is the number
    // that play() counts down from.
    void openMixed(Random& random) {
        const Ref<LevelAsset> level = match3::test::mixedLevel(random);
        addGoals(*level, random);
        level->movesLimit = 99;
        player.seed(static_cast<uint64_t>(random.below(1'000'000)));
        player.open(level);
    }

    void play(Random& random) {
        for (int done = 0; done < 10 && !over(); ++done) {
            // The board is drawn before the move is made, so a failure shows the position it
            // started from.
            SCOPED_TRACE(
                format("move %s on\n%s", done, match3::test::draw(player.level().field())));
            if (!player.playAnyMove(random)) break;
            waitForInput();
            ASSERT_NO_THROW(scenario.rethrowUncaught());
            // Each move must cost exactly one step: 98 are left after the first, when done is 0,
            // and 96 after the third.
            ASSERT_EQ(player.level().stepsCounter().stepsLeft(), 98 - done) << "it wasn't taken";
            // About half the moves are followed at once by the next, without a comparison. The
            // tenth move and a finished game always go on to the full check.
            if (done < 9 && !over() && random.below(2) == 0) continue;
            ASSERT_NO_THROW(player.waitForBoard());
            ASSERT_EQ(player.differences(), std::vector<std::string>());
        }
    }
};

TEST_P(RandomBoardsOnScreen, WithAllKindsAlwaysComeToRestAsTheModelSays) {
    // Parameter 3 plays boards 3, 13, 23 and so on up to 493 when optimized, and only board 3
    // otherwise. The first board that fails ends its share.
    for (int number = GetParam(); number < (optimized ? 500 : 10) && !HasFailure();
         number += shares) {
        SCOPED_TRACE("board " + std::to_string(number));
        Random random(static_cast<uint64_t>(number));
        openMixed(random);
        play(random);
    }
}

TEST_F(RandomBoardsOnScreen, ThatAreLeftInTheMiddleOfAMoveLeaveNothingBehind) {
    // Random starts from the same seed in each call, so both rounds go through the same draws.
    // Ending on the same small level means that the two counts are taken in like conditions.
    const auto leaveBoards = [this] {
        Random random(1);
        for (int number = 0; number < (optimized ? 12 : 4); ++number) {
            openMixed(random);
            ASSERT_TRUE(player.playAnyMove(random));
            // The random wait makes the next level open at a different point of each move.
            wait(2 * random.next());
        }
        player.seed(1);
        open("1 2 1 1");
    };
    // The first time they also load what all levels share.
    leaveBoards();
    const auto before = Object::living();
    leaveBoards();
    EXPECT_EQ(livingSince(before), "");
}

INSTANTIATE_TEST_SUITE_P(Share, RandomBoardsOnScreen,
                         testing::Range(0, RandomBoardsOnScreen::shares));

}  // namespace
}  // namespace view::games
