/*
 * Looks at what bombs, thunderbolts and blenders destroy, alone, swapped with each other or hit by
 * something else. Many tests stop at the DestroyPlan and read its cells and waves before anything
 * is changed. Others apply the plan with applyDestroyToCells(), or make a whole move with swap(),
 * and compare drawings. A default plan names the cells in reach, and
 * createProgressiveDestroyPlan() works out what is set off in turn.
 */
#include <gtest/gtest.h>

#include "match3/boards.h"
#include "match3/destroyer/destroy_plan.h"
#include "match3/powerups/thunderbolt.h"
#include "match3/steps/game_steps_counter.h"

namespace match3::test {
namespace {

/// The wave in which a plan first changes each cell; "-" where it doesn't come, "x" where nothing
/// changes.
std::string wavesOf(DestroyPlan& plan, Board& board) {
    std::string text;
    for (GameCell& cell : board.field.gameCells()) {
        // The separator goes before a cell, so the text has none at its end. This needs the cells
        // row by row.
        text += cell.columnIndex() > 0 ? " " : cell.rowIndex() > 0 ? "\n" : "";
        std::string wave = "-";
        // Going from the last wave to the first lets the earliest change overwrite later ones.
        // With a change in wave 4 and a skipped node in wave 2 the answer stays 4; the other way
        // round "x" becomes 2. Plans that follow this one aren't looked at.
        for (size_t i = plan.waves.size(); i > 0; --i) {
            for (const DestroyNode& node : plan.waves[i - 1].nodes) {
                if (node.cell != &cell) continue;
                if (!node.skip()) wave = std::to_string(i - 1);
                if (wave == "-") wave = "x";
            }
        }
        text += wave;
    }
    return text;
}

// Goes through the whole queue of plans. The set counts a cell once, however many plans and waves
// reach it.
int cellsHit(DestroyPlan& plan) {
    std::set<const GameCell*> cells;
    for (DestroyPlan* each : plan.getQueue()) {
        for (const DestroyWave& wave : each->waves) {
            for (const DestroyNode& node : wave.nodes) cells.insert(node.cell);
        }
    }
    return static_cast<int>(cells.size());
}

/// What a swap of two cells sets off, while the board is still as the swap left it.
Ref<DestroyPlan> planOfSwap(GameCell& first, GameCell& second) {
    EXPECT_TRUE(first.canSwapWith(second));
    // The plan is asked for after the swap, so each object is already in the other's cell. The
    // second cell is asked first whether it activates; otherwise the object in the first one must
    // be there and be a destroyer. The board stays swapped for the caller.
    first.swapWith(second);
    GameComponent* top =
        second.activatingOnSwapWith(first) ? second.getTopComponent() : first.getTopComponent();
    return top->asDestroyer()->getDestroyPlanOnSwap(first, second);
}

/// A square board without matches and with objects on some of its cells.
std::string squareWith(int size, const std::map<std::pair<int, int>, std::string>& objects) {
    std::string drawing;
    for (int row = 0; row < size; ++row) {
        for (int column = 0; column < size; ++column) {
            const auto found = objects.find({row, column});
            // Neighbours in a row differ by 2 and in a column by 1, modulo 5, so no two that touch
            // are equal: row 0 begins 1 3 5 2 4, row 1 begins 2 4 1 3 5. Colour 6 doesn't come up,
            // which leaves item6 objects without partners.
            drawing += found != objects.end() ? found->second + " "
                                              : std::to_string((row + 2 * column) % 5 + 1) + " ";
        }
        drawing += "\n";
    }
    return drawing;
}

TEST(Bomb, BlastsACircleThatGrowsWithItsLevel) {
    // Level 1 gives rows of 3, 5, 5, 5 and 3 cells, 21 together, as the drawing below shows.
    for (const auto& [level, cells] : {std::pair(1, 21), std::pair(2, 37), std::pair(3, 69)}) {
        Board board(squareWith(9, {{{4, 4}, ".+bomb" + std::to_string(level)}}));
        IDestroyer* bomb = board.at(4, 4).getTopComponent()->asDestroyer();
        EXPECT_EQ(cellsHit(*bomb->getDefaultDestroyPlan(DestroyerType::DOUBL_CLICK)), cells);
    }
    Board board(squareWith(5, {{{2, 2}, ".+bomb1"}, {{2, 3}, "#"}}));
    IDestroyer* bomb = board.at(2, 2).getTopComponent()->asDestroyer();
    // The default plan only names cells, so they show "x" and no wave number. The hole at 2,3 is
    // named too.
    EXPECT_EQ(wavesOf(*bomb->getDefaultDestroyPlan(DestroyerType::DOUBL_CLICK), board),
              "- x x x -\nx x x x x\nx x x x x\nx x x x x\n- x x x -");
}

TEST(Bomb, GoesOffAfterTwoTapsForOneMove) {
    Board board(squareWith(9, {{{4, 4}, ".+bomb1"}, {{0, 0}, ".+bomb1"}}));
    board.scope->signal<NtfGameCellDoubleTouch>().dispatch(&board.at(4, 4));
    EXPECT_EQ(board.scope->stepsCounter().stepsComleted(), 1);
    int empty = 0;
    for (const GameCell& each : board.field.gameCells()) empty += each.isEmpty();
    // More than 21 may be empty, since items that fall can make matches. The touch on a plain item
    // afterwards must not count as a move.
    EXPECT_GE(empty, 21);
    board.scope->signal<NtfGameCellDoubleTouch>().dispatch(&board.at(8, 8));
    EXPECT_EQ(board.scope->stepsCounter().stepsComleted(), 1);
}

TEST(Powerups, MakeOneShapeTogether) {
    struct Case {
        const char* first;
        const char* second;
        DestroyerType type;
        int cells;
    };
    // On a board of 81 cells, 45 is three rows and three columns, 27 + 27 - 9, whatever the level
    // of the bomb and whichever comes first. Two thunderbolts give one row and one column, 9 + 9 -
    // 1 = 17. A bomb also goes off when swapped with an item it can't match, or with an empty
    // cell.
    const Case cases[] = {
        {".+bomb1", ".+bomb1", DestroyerType::BOMB, 26},
        {".+bomb1", ".+thunderbolt_item6_h", DestroyerType::BOMB_THUNDERBOLT, 45},
        {".+thunderbolt_item6_h", ".+bomb3", DestroyerType::BOMB_THUNDERBOLT, 45},
        {".+thunderbolt_item6_h", ".+thunderbolt_item6_h", DestroyerType::THUNDERBOLT_THUNDERBOLT,
         17},
        {".+bomb2", "6", DestroyerType::BOMB, 37},
        {".+bomb2", ".", DestroyerType::BOMB, 37},
        {".+blender", ".+blender", DestroyerType::BLENDER_BLENDER, 81},
    };
    for (const Case& each : cases) {
        Board board(squareWith(9, {{{4, 3}, each.first}, {{4, 4}, each.second}}));
        const Ref<DestroyPlan> plan = planOfSwap(board.at(4, 3), board.at(4, 4));
        EXPECT_EQ(plan->destroyerType, each.type) << each.first << each.second;
        EXPECT_EQ(cellsHit(*plan), each.cells) << each.first << each.second;
        // The shape belongs to the cell the swap goes to, even when the object that was there has
        // moved to 4,3.
        EXPECT_EQ(plan->swapedBaseCell, &board.at(4, 4));
        const DestroyNode& base = *plan->getDestroyNodeForCell(board.at(4, 4));
        EXPECT_TRUE(base.swapedBase && base.swapedCell);
    }
}

TEST(Powerups, RefuseSomePartners) {
    Board board(".+bomb1 .+blender .+thunderbolt_item1_h 2 .+blender .+frog_food_item3");
    EXPECT_FALSE(board.at(0, 0).canSwapWith(board.at(0, 1)));
    EXPECT_TRUE(board.at(0, 1).canSwapWith(board.at(0, 2)));
    EXPECT_FALSE(board.at(0, 2).canSwapWith(board.at(0, 3)));  // it makes no match
    EXPECT_TRUE(board.at(0, 4).canSwapWith(board.at(0, 5)));
}

TEST(Powerups, ClearTheMatchThatTheSwapMakes) {
    // The bomb doesn't reach the left end of the three that the 3 completes.
    Board board("3 3 .+bomb1 3 5 1 2");
    // After the swap the row is 3 3 3 bomb 5 1 2. The bomb at column 3 reaches columns 1 to 5, the
    // match adds column 0, and only the 2 is left.
    board.field.swap(board.at(0, 2), board.at(0, 3));
    EXPECT_EQ(draw(board.field), ". . . . . . 2");
}

TEST(Thunderbolt, FiresAcrossTheLineThatHitsIt) {
    struct Case {
        const char* hit;
        DestroyerType fired;
    };
    const Case cases[] = {{".+thunderbolt_item1_h", DestroyerType::THUNDERBOLT_V},
                          {".+thunderbolt_item1_v", DestroyerType::THUNDERBOLT_V}};
    for (const Case& each : cases) {
        Board board(squareWith(5, {{{2, 0}, ".+thunderbolt_item6_h"}, {{2, 3}, each.hit}}));
        auto& first = static_cast<Thunderbolt&>(*board.at(2, 0).getTopComponent());
        const Ref<DestroyPlan> plan = DestroyPlan::createProgressiveDestroyPlan(
            DestroyerType::FITTER, first.getDefaultDestroyPlan(DestroyerType::FITTER), {&first});
        // The wave is the distance travelled. The first thunderbolt reaches 2,3 in wave 3, and the
        // second fires up and down from there, so its column gets 4 and 5. It does so whether it
        // was drawn lying or standing.
        EXPECT_EQ(wavesOf(*plan, board), "- - - 5 -\n- - - 4 -\n0 1 2 3 4\n- - - 4 -\n- - - 5 -");
        auto& second = static_cast<Thunderbolt&>(*board.at(2, 3).getTopComponent());
        EXPECT_EQ(second.getDestroyerTypeAfterDestroy(DestroyerType::THUNDERBOLT_H), each.fired);
    }
}

TEST(Blender, ClearsTheColourOfTheItem) {
    Board board(R"(1       2 1+ice2       2          5
                   1+boards1 2 .+blender 1          5
                   4       6 .+thorn    .+thunderbolt_item1_h 6
                   1+chain1 3 4        2          5)");
    // The swap brings the 1 to 1,2 and the blender to 1,3, and both go in wave 0 with the other
    // 1s.
    const Ref<DestroyPlan> plan = planOfSwap(board.at(1, 2), board.at(1, 3));
    // The boards and the thorn lie beside what is cleared; the thunderbolt fires along its row.
    EXPECT_EQ(wavesOf(*plan, board), "0 - 0 - -\n1 - 0 0 -\n3 2 1 0 1\n0 - - - -");
    board.field.applyDestroyToCells(*plan, false);
    // Nothing falls here, so the drawing shows just what was destroyed. Ice, chain and boards each
    // lose a stage and the items with them stay.
    EXPECT_EQ(draw(board.field), ". 2 1+ice1 2 5\n1 2 . . 5\n. . . . .\n1 3 4 2 5");
}

TEST(Blender, ChoosesTheSecondRarestColourWhenItIsHit) {
    struct Case {
        const char* drawing;
        const char* after;
    };
    // With one 1, two 2s and three 3s the blender takes the 2s. A single colour is taken for want
    // of a second, and without any colour only the blender goes.
    const Case cases[] = {
        {"1 2 2 3 3 3 .+blender", "1 . . 3 3 3 ."},
        {"4 4 4 .+blender", ". . . ."},
        {".+stone1 .+blender", ".+stone1 ."},
    };
    for (const Case& each : cases) {
        Board board(each.drawing);
        GameCell& cell = *(board.field.gameCells().end() - 1);
        const Ref<DestroyPlan> hit = make<DestroyPlan>(DestroyerType::HAMMER);
        // The hit is one node on the last cell, where every drawing has its blender. What the
        // blender then clears is added by the progressive plan.
        hit->addWave().nodes.emplace_back(cell, DestroyerType::HAMMER);
        board.field.applyDestroyToCells(
            *DestroyPlan::createProgressiveDestroyPlan(DestroyerType::HAMMER, hit), false);
        EXPECT_EQ(draw(board.field), each.after);
    }
}

TEST(Blender, SetsOffWhatItHitsTogetherWithAThunderbolt) {
    struct Case {
        const char* name;
        const char* row;
        const char* after;
    };
    const Case cases[] = {
        {"the last ladybug takes all along", "4 .+ladybug 5 .+ladybug", "4 . 5 ."},
        {"a totem beside it", "4 3+totem1_h+boards1 2+totem1_h .+stone2", "4 3 . .+stone1"},
        {"a totem under a piece of the colour", "1+totem1_h+ice1 2+totem1_h 4 .+stone2",
         "1 . 4 .+stone1"},
    };
    for (const Case& each : cases) {
        // The bomb is a move that stays, so nothing is shuffled.
        Board board(std::string(".+blender .+thunderbolt_item1_h 2 3 # #\n") + each.row +
                    " # .+bomb1");
        hit(board, DestroyerType::BOMB, {{1, 3}});
        board.field.swap(board.at(0, 0), board.at(0, 1));
        EXPECT_EQ(draw(board.field), std::string(". . . . # #\n") + each.after + " # .+bomb1")
            << each.name;
    }
}

TEST(Blender, FiresAWholeColourOfThunderbolts) {
    for (uint64_t seed = 0; seed < 20; ++seed) {
        Board board(R"(1 2 3 4 5 6
                       2 3 1 5 .+thunderbolt_item1_v .+blender
                       3 4 5 1+ice1 2 1
                       4 5 6 2 3 .+frog_food_item1)",
                    seed);
        const std::string before = draw(board.field);
        board.field.getAllMoveVariants(MoveVariantInfoType::INCLUDE_DESTROY_PLAN);
        EXPECT_EQ(draw(board.field), before);  // knowing the moves changes nothing

        const Ref<DestroyPlan> plan = planOfSwap(board.at(1, 4), board.at(1, 5));
        // One for each plain 1: at 0,0, 1,2, 2,3 and 2,5. The frog food of that colour isn't
        // counted. With the swapped thunderbolt, which now lies at 1,5 and fires first, at most
        // five plans follow, whatever the seed.
        EXPECT_EQ(plan->componentsToCreateAfterDestroy.size(), 4u);
        EXPECT_LE(plan->nextDestroyPlans.size(), 5u);
        EXPECT_EQ(plan->nextDestroyPlans[0]->waves[0].nodes[0].cell, &board.at(1, 5));
        board.field.applyDestroyToCells(*plan, false);
        EXPECT_EQ(draw(board.field).find("thunderbolt"), std::string::npos) << draw(board.field);
        EXPECT_TRUE(board.at(1, 4).isEmpty() && board.at(0, 0).isEmpty());
    }
}

}  // namespace
}  // namespace match3::test
