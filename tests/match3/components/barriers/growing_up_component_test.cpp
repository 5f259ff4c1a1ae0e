/*
 * Follows moss, honey and ivy as they spread by one cell when the field checks what to create. The
 * first check of a level only starts things off, and growth begins with the second, so the tests
 * make an extra call before they expect anything. A kind that was hit during a move skips its
 * growth in that move, while the other kinds go on.
 */
#include "match3/components/barriers/growing_up_component.h"

#include <gtest/gtest.h>

#include "match3/boards.h"

namespace match3::test {
namespace {

TEST(GrowingUpComponent, GrowsWhereItsKindLikesToGrow) {
    struct Case {
        const char* name;
        const char* before;
        const char* after;
    };
    // The moss rows share one pattern: a better and a worse target on either side, which shows the
    // order item, empty cell, thunderbolt, frog food. Stone and an item under ice are never taken.
    // In the last row moss and honey both border on the same 2, and only one of them may have it.
    const Case cases[] = {
        {"moss eats an item first", "2 .+moss .", ".+moss .+moss ."},
        {"then takes an empty cell", ".+thunderbolt_item1_h .+moss .",
         ".+thunderbolt_item1_h .+moss .+moss"},
        {"then eats a thunderbolt", ".+frog_food_item2 .+moss .+thunderbolt_item1_h",
         ".+frog_food_item2 .+moss .+moss"},
        {"then frog food", ".+stone1 .+moss .+frog_food_item2", ".+stone1 .+moss .+moss"},
        {"nothing else", ".+stone1 .+moss 2+ice1", ".+stone1 .+moss 2+ice1"},
        {"honey covers all", "# 1+honey 2+ice1", "# 1+honey 2+ice1+honey"},
        {"but this", ".+moss 1+honey .+duck", ".+moss 1+honey .+duck"},
        {"ivy grows under items, over floors", "# 1+ivy2 2+typed_cell_gold",
         "# 1+ivy2 2+typed_cell_gold+ivy1"},
        {"or thicker", "# 1+ivy1 .+boards1", "# 1+ivy2 .+boards1"},
        {"not under a cover", "2 1+ivy1+ice1 2", "2 1+ivy1+ice1 2"},
        {"two never take one cell", "# .+moss 2 1+honey #", "# .+moss .+moss 1+honey #"},
    };
    for (const Case& each : cases) {
        Board board(each.before);
        board.field.checkGameObjectsToCreate();
        EXPECT_EQ(draw(board.field), each.before) << "nothing grows before the first move";
        board.field.checkGameObjectsToCreate();
        EXPECT_EQ(draw(board.field), each.after) << each.name;
    }
}

TEST(GrowingUpComponent, RestsInAMoveThatTouchedItsKind) {
    Board board(".+moss .+moss 2 # 1+honey 3");
    // Uses up the check in which nothing grows. Without it the honey would not spread in the move
    // that follows, and the moss's rest would prove nothing.
    board.field.checkGameObjectsToCreate();
    hit(board, DestroyerType::NEIGHBOR_FITT, {{0, 0}});
    // The struck moss is gone and its neighbour rests, while the honey, parted from them by a
    // hole, takes the 3. In the next check, with no hit before it, the moss eats the 2.
    EXPECT_EQ(draw(board.field), ". .+moss 2 # 1+honey 3+honey");
    board.field.checkGameObjectsToCreate();
    EXPECT_EQ(draw(board.field), ". .+moss .+moss # 1+honey 3+honey");
}

}  // namespace
}  // namespace match3::test
