/*
 * Checks how a clover turns the items in the rings around it. CloverManager makes plans out of
 * closed cycles of swaps and announces them by a signal before the result is read from the board.
 * A ring turns as a whole or not at all, so a hole, the edge or a chained item keeps it still. The
 * second test looks at the geometry that decides which cells belong to a ring.
 */
#include "match3/components/barriers/clover.h"

#include <gtest/gtest.h>

#include "match3/boards.h"

namespace match3::test {
namespace {

TEST(Clover, TurnsTheRingsAroundIt) {
    struct Case {
        const char* name;
        const char* before;
        const char* after;
        size_t cycles;
    };
    // Items move two places along the inner ring, a quarter turn: in the first case the 6 goes
    // from the lower left to the upper left corner. Eight cells in steps of two fall into two
    // cycles of four, one for the corners and one for the sides, hence the count of 2.
    const Case cases[] = {
        {"clockwise", "1 2 3\n4 .+clover1_clockwise 5\n6 1 2",
         "6 4 1\n1 .+clover1_clockwise 2\n2 5 3", 2},
        {"anticlockwise", "1 2 3\n4 .+clover1_anticlockwise 5\n6 1 2",
         "3 5 2\n2 .+clover1_anticlockwise 1\n1 4 6", 2},
        {"floors stay, covers go along",
         "1+typed_cell_gold 2 3\n4 .+clover1_clockwise 5\n6 1+ice1 2",
         "6+typed_cell_gold 4 1\n1+ice1 .+clover1_clockwise 2\n2 5 3", 2},
        {"held by a chain", "1 2 3\n4 .+clover1_clockwise 5\n6 1+chain1 2",
         "1 2 3\n4 .+clover1_clockwise 5\n6 1+chain1 2", 0},
        {"at the edge", "4 .+clover1_clockwise 5\n6 1 2", "4 .+clover1_clockwise 5\n6 1 2", 0},
        {"without the outer ring when that has a hole",
         "1 2 # 1 2\n3 1 2 3 4\n5 4 .+clover2_clockwise 5 6\n1 6 1 2 1\n2 3 4 5 6",
         "1 2 # 1 2\n3 6 4 1 4\n5 1 .+clover2_clockwise 2 6\n1 2 5 3 1\n2 3 4 5 6", 2},
    };
    for (const Case& each : cases) {
        Board board(each.before);
        size_t cycles = 0;
        board.scope->signal<NtfCloverPlansCreated>().add(
            nullptr, [&](const std::vector<Ref<CloverPlan>>& plans) {
                for (const auto& plan : plans) cycles += plan->cycledSwapPlans().size();
            });
        // The manager is called directly, without a move before it, so nothing but the turning can
        // change the board.
        board.scope->get<CloverManager>().apply();
        EXPECT_EQ(draw(board.field), each.after) << each.name;
        EXPECT_EQ(cycles, each.cycles) << each.name;
    }
}

TEST(Clover, NeedsRoom) {
    std::string drawing;
    for (int row = 0; row < 5; ++row) drawing += "1 2 3 4 5\n";
    Board board(drawing);
    const GameCell& middle = board.at(2, 2);
    EXPECT_EQ(CloverPlan::getCellsInCloverRadius(middle, 2).size(),
              static_cast<size_t>(CloverPlan::getDefaultCellsCountInCloverRadius(2)));
    // At the upper edge only the two sides and the three cells below exist. The clover's own cell
    // is not in this list, although the membership test further down says yes to it.
    EXPECT_EQ(CloverPlan::getCellsInCloverRadius(board.at(0, 2), 1).size(), 5u);
    EXPECT_TRUE(CloverPlan::isCellInCloverRadius(middle, 1, middle));
    EXPECT_TRUE(CloverPlan::isCellInCloverRadius(middle, 2, board.at(0, 3)));
    EXPECT_FALSE(CloverPlan::isCellInCloverRadius(middle, 1, board.at(0, 2)));
    // The ring of radius 2 lacks its corners: two up and one across is inside, two up and two
    // across is not.
    EXPECT_FALSE(CloverPlan::isCellInCloverRadius(middle, 2, board.at(0, 0)));
}

}  // namespace
}  // namespace match3::test
