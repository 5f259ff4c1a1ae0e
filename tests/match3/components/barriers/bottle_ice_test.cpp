/*
 * Covers the bottle of ice: hits break it, ice spreads over the cells around it in waves, and a
 * blender is left where it stood. The tests draw a square board with bottles in its middle, strike
 * them through hit, and then count components by kind and level. The spreading is also watched
 * through the signal of applied plans. A hammer is the exception, after which nothing may be left.
 */
#include "match3/components/barriers/bottle_ice.h"

#include <gtest/gtest.h>

#include "match3/boards.h"

namespace match3::test {
namespace {

using enum DestroyerType;

/// A square of items that don't match, with objects in its middle row from the middle on.
std::string square(int side, const std::vector<std::string>& middle) {
    // Items differ by one along a row and by two down a column, modulo six, so no two neighbours
    // are alike and the board holds no match that would disturb the counts.
    std::string drawing;
    for (int row = 0; row < side; ++row) {
        for (int column = 0; column < side; ++column) {
            const size_t at = static_cast<size_t>(column - side / 2);
            // Left of the middle the offset is negative and wraps to a huge size_t. The column
            // test therefore has to stand beside the size test before the list is indexed.
            const bool special = row == side / 2 && column >= side / 2 && at < middle.size();
            drawing += special ? middle[at] : std::to_string((column + 2 * row) % 6 + 1);
            drawing += " ";
        }
        drawing += "\n";
    }
    return drawing;
}

int count(Board& board, GameComponentType type, int level = 1) {
    int found = 0;
    for (const GameCell& cell : board.field.gameCells()) {
        // Only the exact level is counted, so ice that was left too thin or got too thick is
        // missing from the sum.
        const GameComponent* component = cell.getComponentByComponentType(type);
        if (component && component->level() == level) ++found;
    }
    return found;
}

TEST(BottleIce, BreaksWhenTheBoardIsStable) {
    Board board(square(9, {".+bottle1_ice2", "1+ice1", "2+boards1"}));
    std::string waves;
    board.scope->signal<NtfDestroyPlanApplied>().add(nullptr, [&](const DestroyPlan* plan) {
        // The hit itself also applies plans. Only those that create components belong to the
        // spreading, so the others are skipped.
        if (plan->destroyerType != COMPONENTS_CREATOR_COMPONENTS_MANAGER) return;
        for (const DestroyWave& wave : plan->waves) {
            waves +=
                std::to_string(wave.componentCreationPlan.getAllCreatedComponents().size()) + " ";
        }
    });
    hit(board, NEIGHBOR_FITT, {{4, 4}, {4, 4}});
    // The middle gets the blender and its ice, then eight cells and eleven more get ice. That
    // makes 21 components: one blender and the 20 pieces of level 2 ice counted next, with the
    // thin ice at (4, 5) among them.
    EXPECT_EQ(waves, "2 8 11 ");  // not on the boards
    EXPECT_EQ(count(board, GameComponentType::ICE, 2), 20);
    const GameCell& cell = board.at(4, 4);
    ASSERT_EQ(cell.components().size(), 2u);
    EXPECT_EQ(cell.components()[0]->id(), "blender");
    EXPECT_EQ(cell.components()[1]->id(), "ice2");
}

// Only the first bottle is struck. Two blenders show that its ice broke the second one, and
// counting level 2 alone shows the thicker ice of the second prevailing over that of the first.
TEST(BottleIce, BreaksOthersWithItsIce) {
    Board board(square(11, {".+bottle1_ice1", ".+bottle2_ice2"}));
    hit(board, BOMB, {{5, 5}});
    EXPECT_EQ(count(board, GameComponentType::BLENDER), 2);
    EXPECT_EQ(count(board, GameComponentType::ICE, 2), 37);
}

TEST(BottleIce, LeavesNothingUnderAHammer) {
    for (const bool cracked : {false, true}) {
        Board board(square(3, {".+bottle2_ice1"}));
        // In the second round a bomb plan is applied straight to the cells, without the hit
        // helper, so that the hammer meets a bottle that has already been struck. It must clear
        // that one just as completely.
        if (cracked) {
            Ref<DestroyPlan> plan = make<DestroyPlan>(BOMB);
            plan->addWave().nodes.emplace_back(board.at(1, 1), BOMB);
            plan = DestroyPlan::createProgressiveDestroyPlan(BOMB, plan);
            board.field.applyDestroyToCells(*plan, false);
        }
        hit(board, HAMMER, {{1, 1}});
        EXPECT_EQ(count(board, GameComponentType::BOTTLE_ICE, 2), 0);
        EXPECT_EQ(count(board, GameComponentType::ICE), 0);
        EXPECT_EQ(count(board, GameComponentType::BLENDER), 0);
    }
}

}  // namespace
}  // namespace match3::test
