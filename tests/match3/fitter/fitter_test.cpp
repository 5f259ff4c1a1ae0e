#include "match3/fitter/fitter.h"

#include <gtest/gtest.h>

#include "match3/boards.h"

namespace match3::test {
namespace {

/// The first plan that the match finder announces, and the board as that plan leaves it.
struct FirstPlan {
    explicit FirstPlan(const std::string& drawing) : board(drawing) {
        board.scope->signal<NtfDestroyPlanApplied>().addOnce(nullptr, [this](DestroyPlan* plan) {
            waves = drawWaves(board.field, *plan);
            left = draw(board.field);
        });
    }

    Board board;
    std::string waves;
    std::string left;
};

TEST(Fitter, SpreadsFromTheMiddleAndLeavesAPowerupThere) {
    const struct {
        const char *board, *waves, *left;
    } cases[] = {
        {"1 1 2 1", "", ""},
        {"1 1 # 1", "", ""},
        {"1 1 1+boards1", "", ""},
        {"2 1 1 1", "-101", "2 . . ."},
        {"1 1 1 1", "1012", ". .+thunderbolt_item1_v . ."},
        {"2\n2\n2\n2", "1\n0\n1\n2", ".\n.+thunderbolt_item2_h\n.\n."},
        {"1 1 1 1 1", "21012", ". . .+bomb1 . ."},
        {"1 2 3\n1 3 2\n1 1 1", "2--\n1--\n012", ". 2 3\n. 3 2\n.+bomb1 . ."},
        {"1 1 1 1\n2 1 2 3\n3 1 3 2", "1012\n-1--\n-2--", ". .+bomb2 . .\n2 . 2 3\n3 . 3 2"},
        {"1 1 1 1 1\n# # 1 # #\n# # 1 # #", "21012\n--1--\n--2--",
         ". . .+bomb3 . .\n# # . # #\n# # . # #"},
        // Only one line may cross; what is left of a second one is no match.
        {"1 1 1\n1 2 1\n1 3 1", "012\n1--\n2--", ".+bomb1 . .\n. 2 1\n. 3 1"},
        // Ice keeps its item, so the powerup goes aside: to the right, if both are as near.
        {"1 1+ice1 1 1", "1012", ". 1 .+thunderbolt_item1_v ."},
        {"1 1+ice1 1+ice1 1", "1012", ".+thunderbolt_item1_v 1 1 ."},
        {"1+ice1 1+ice1 1+ice1 1+ice1", "1012", "1 1 1 1"},
    };
    for (const auto& [drawing, waves, left] : cases) {
        FirstPlan first(drawing);
        first.board.scope->fitter().checkFitCells();
        EXPECT_EQ(first.waves, waves) << drawing;
        EXPECT_EQ(first.left, left) << drawing;
    }
}

TEST(Fitter, SpreadsFromWhereThePlayerPutThePiece) {
    FirstPlan first("1 1 2 1\n3 4 1 5");
    first.board.field.swap(first.board.at(1, 2), first.board.at(0, 2));
    EXPECT_EQ(first.waves, "2101\n----");
    EXPECT_EQ(first.left, ". . .+thunderbolt_item1_v .\n3 4 2 5");
}

TEST(Fitter, TakesTwoMatchesOfOneSwapTogether) {
    FirstPlan first("1 1 2\n2 2 1");
    first.board.field.swap(first.board.at(0, 2), first.board.at(1, 2));
    EXPECT_EQ(first.waves, "210\n210");
}

TEST(Fitter, HitsWhatLiesBesideAMatchOneWaveLater) {
    const struct {
        const char *board, *waves, *left;
    } cases[] = {
        {"1 1 1 2+boards2", "1012", ". . . 2+boards1"},
        {"1 1 1+ice1 2+boards2", "101-", ". . 1 2+boards2"},  // frozen items hit nothing
        {"1 1 1 2+ice1", "101-", ". . . 2+ice1"},
        {"1 1 1 2+typed_cell_gold", "101-", ". . . 2+typed_cell_gold"},
    };
    for (const auto& [drawing, waves, left] : cases) {
        FirstPlan first(drawing);
        first.board.scope->fitter().checkFitCells();
        EXPECT_EQ(first.waves, waves) << drawing;
        EXPECT_EQ(first.left, left) << drawing;
    }
}

}  // namespace
}  // namespace match3::test
