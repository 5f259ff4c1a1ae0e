/*
 * Checks that ladybugs leave the board only together. One that is hit while others are still
 * untouched stays where it is and is marked by level -1. The hit that reaches the last untouched
 * one removes them all, whether the hits came in one plan or in several. LadybugsManager keeps the
 * list of those still present, and the tests read it back.
 */
#include "match3/components/barriers/ladybug.h"

#include <gtest/gtest.h>

#include "match3/boards.h"
#include "match3/creators/game_cell_operations_virtual_stack.h"

namespace match3::test {
namespace {

using enum DestroyerType;

TEST(Ladybug, WaitsForTheOthersAndLeavesWithThem) {
    struct Case {
        const char* name;
        int ladybugs;
        std::vector<std::vector<CellPosition>> hits;  // each list is one plan
        std::vector<int> levels;
    };
    // With two ladybugs and a hit on the right one, the list reads 1 for the untouched and -1 for
    // the waiting one. A second hit changes nothing, and repeated cells within one plan do no harm
    // either.
    const Case cases[] = {
        {"alone it leaves at once", 1, {{{0, 0}}}, {}},
        {"the first one waits", 2, {{{0, 1}}}, {1, -1}},
        {"and feels no second hit", 2, {{{0, 1}}, {{0, 1}}}, {1, -1}},
        {"the last one takes all along", 3, {{{0, 1}}, {{0, 0}}, {{0, 2}}}, {}},
        {"also in one blast", 3, {{{0, 1}}, {{0, 2}, {0, 0}}}, {}},
        {"whatever else that blast hits", 2, {{{0, 0}, {0, 0}, {0, 1}, {0, 0}}}, {}},
    };
    for (const Case& each : cases) {
        std::string drawing;
        for (int i = 0; i < each.ladybugs; ++i) drawing += ".+typed_cell_gold+ladybug ";
        Board board(drawing);
        // Each list becomes a plan of its own and is played out before the next one, so a wait has
        // to last from one plan to the next.
        for (const auto& cells : each.hits) hit(board, BOMB, cells);
        std::vector<int> levels;
        for (const auto& ladybug : board.scope->get<LadybugsManager>().registeredLadybugs()) {
            levels.push_back(ladybug->level());
        }
        EXPECT_EQ(levels, each.levels) << each.name;
        EXPECT_EQ(draw(board.field).find("ladybug") == std::string::npos, levels.empty());
        // The floor under the ladybugs must not be used up by their leaving.
        EXPECT_NE(draw(board.field).find("typed_cell_gold"), std::string::npos);
    }
}

TEST(Ladybug, ThatIsTakenAlongSetsOffNothing) {
    Board board(".+ladybug .+ladybug");
    GameCellOperationsVirtualStackList stacks;
    // The plan is asked for in the manager's own name. It must come back as an object without
    // waves, since removing ladybugs must not start another removal.
    EXPECT_TRUE(
        board.scope->get<LadybugsManager>().getDestroyPlan(LADYBUG_MANAGER, stacks)->waves.empty());
}

}  // namespace
}  // namespace match3::test
