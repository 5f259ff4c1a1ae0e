/*
 * Checks which move is suggested to an idle player and how the suggestion moves, ends and repeats.
 * The choice is tested on bare lists of moves, the showing on an open board, where ticks are
 * counted as sixtieths of a second.
 */
#include "board/animations/hint/next_move_helper.h"

#include "board/animations/motion_test.h"

namespace view::games {
namespace {

using enum DestroyerType;

MoveVariant moveOf(DestroyerType type, std::vector<size_t> groups = {}) {
    MoveVariant move{nullptr, nullptr, nullptr, type};
    for (const size_t size : groups) {
        // The groups hold null pointers, so only their sizes may be used.
        move.fittedCells.push_back(std::make_shared<const std::vector<GameCell*>>(size));
    }
    return move;
}

TEST(ChooseMoveTest, AMatchOfMiddleSizeComesBeforeAnyPowerup) {
    const auto match = [](auto... sizes) { return moveOf(FITTER, {size_t(sizes)...}); };
    // Groups of one move are added up, so 3 and 3 make 6. Equal sizes count once: of 3, 4 and 5
    // the 4 is chosen, but of 3, 3, 3 and 5 the 5.
    const struct {
        std::vector<MoveVariant> moves;
        long chosen;
    } cases[] = {
        {{match(3), match(5), match(4), match(4)}, 2},
        {{match(3), match(3), match(3), match(5)}, 3},
        {{match(3, 3), match(5), match(3)}, 1},
        {{moveOf(THUNDERBOLT_THUNDERBOLT), match(3)}, 1},
        {{moveOf(BLENDER_ITEM), moveOf(BOMB), moveOf(DOUBL_CLICK)}, 2},
        {{moveOf(BOMB), moveOf(BOMB_THUNDERBOLT)}, 0},
    };
    const auto random = make<Random>(1);
    for (const auto& [moves, chosen] : cases) {
        // The result points into the given list, so the difference is its index. For an empty list
        // it is null.
        EXPECT_EQ(NextMoveHelper::chooseMove(moves, *random) - moves.data(), chosen);
    }
    EXPECT_EQ(NextMoveHelper::chooseMove({}, *random), nullptr);
}

class NextMoveHelperTest : public MotionTest {
protected:
    NextMoveHelper& helper() { return player.board().nextMoveHelper(); }
    double secondsUntilShowing(bool showing) {
        return ticksUntil([&] { return helper().moveVariantShowing() == showing; }) / 60.0;
    }
};

TEST_F(NextMoveHelperTest, AnIdlePlayerIsShownTheSameMoveAgainAndAgain) {
    open("^1 ^2 ^3 ^4\n 6 6 1 6");
    player.swap({0, 0}, {0, 1});
    player.waitForBoard();
    const GameItemView& moving = *cellView(1, 3).itemView();

    EXPECT_NEAR(secondsUntilShowing(true), 6, 0.02);
    tick(36);
    EXPECT_EQ(helper().movingCell(), &cell(1, 3));
    // After 0.6 s the piece is a sixth of a cell on its way to column 2, where it would complete
    // the row of 6. The piece it would change places with gets no help image.
    EXPECT_AT(placeOf(moving), 3 * 148 - 148 / 6.0, 148);
    for (const int column : {0, 1, 3}) {
        EXPECT_NEAR(cellView(1, column).itemView()->helpImage()->alpha(), 1, 1e-6);
    }
    EXPECT_EQ(cellView(1, 2).itemView()->helpImage(), nullptr);
    EXPECT_NEAR(secondsUntilShowing(false), 3, 0.02);
    player.expectBoard();
    EXPECT_NEAR(secondsUntilShowing(true), 3, 0.02);

    // A move takes the piece from where it belongs.
    tick(36);
    player.swap({1, 3}, {0, 3});
    EXPECT_AT(placeOf(moving), 3 * 148, 148);
    EXPECT_EQ(moving.helpImage()->parent(), nullptr);
    expectRest();
}

TEST_F(NextMoveHelperTest, ABombWobblesUnlessItIsChosen) {
    open("^1 ^2 ^3\n 4 .+bomb1 5");
    const DisplayObject& bomb = *cellView(1, 1).getComponentViewByName("bomb")->displayObject();
    int completions = 0;
    helper().showNextMove([&] { ++completions; });
    // These 63 ticks are 1.05 s of the 2.7 s that the wobble lasts.
    tick(45 + 18);
    EXPECT_NEAR(bomb.scale(), 1.2, 1e-6);
    EXPECT_NEAR(bomb.rotation(), -std::numbers::pi / 12, 1e-6);
    EXPECT_NEAR(secondsUntilShowing(false), 2.7 - 1.05, 0.02);
    // The showing had already ended and reported, so clearing it does not report again.
    helper().clearNextMove();
    EXPECT_EQ(completions, 1);

    helper().showNextMove();
    tick(60);
    player.tap({1, 1});
    EXPECT_EQ(bomb.rotation(), 0);
    // With the bomb chosen, asking again shows nothing.
    helper().showNextMove();
    EXPECT_FALSE(helper().moveVariantShowing());
}

TEST_F(NextMoveHelperTest, ALessonPointsUntilItIsCleared) {
    open("^1 ^2 ^3\n 4 .+blender 5");
    const Ref<ISuspended> lock = player.board().suspendUserInteraction(nullptr);
    const DisplayObject& blender = *cellView(1, 1).getComponentViewByName("blender");
    int completions = 0;
    helper().showMoveVariant({&cell(1, 1), &cell(0, 1), nullptr, BLENDER_ITEM},
                             [&] { ++completions; });
    // After 6.6 s the blender is again at the far end of its way, so the lesson repeats without a
    // pause to report completion; only clearing it does that.
    tick(36 * 11);
    EXPECT_AT(placeOf(blender), 148, 148 - 148 / 6.0);
    EXPECT_EQ(completions, 0);
    helper().clearNextMove();
    EXPECT_AT(placeOf(blender), 148, 148);
    EXPECT_EQ(completions, 1);
}

}  // namespace
}  // namespace view::games
