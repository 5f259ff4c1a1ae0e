/*
 * Checks objects that cover several cells: the bush, the radish, the chest and the totem. Each of
 * them takes a blow as a whole, however many of its cells are hit, and its units must keep the
 * same level, which `stageOf` compares each time it reads the stage. The later parts cover what is
 * special to the bush, which turns items into berries, and to the totem, which leaves once nothing
 * hides it.
 */
#include <gtest/gtest.h>

#include "match3/boards.h"
#include "match3/components/multicell/multicell_game_component.h"
#include "match3/fitter/fitter.h"

namespace match3::test {
namespace {

using Hit = DestroyerType;

/// The stage of the object on the board's first cell; all its units must agree. -1 once it is gone.
int stageOf(Board& board) {
    const GameComponent* base = board.at(0, 0).getTopComponent();
    if (!base) return -1;
    // The cells in the params are those of the whole object, so one unit is enough to find the
    // others. The object has to cover the board's first cell.
    for (const auto& [row, column] : base->params().cells) {
        EXPECT_EQ(board.at(row, column).getTopComponent()->level(), base->level());
    }
    return base->level();
}

constexpr const char* youngBush = R"(.+barbaris .+barbaris
                                .+barbaris .+barbaris )";
constexpr const char* radish = R"(.+radish .+radish
                                  .+radish .+radish )";
constexpr const char* chest = R"(.+chest .+chest .+chest
                                 .+chest .+chest .+chest
                                 .+chest .+chest .+chest )";

TEST(Multicell, TakesOneStageForEachBlow) {
    struct Case {
        const char* drawing;
        std::vector<int> stages;
    };
    // Each list begins with the stage before any blow. The chest ends at 0 and stays on the board,
    // while the radish goes from 1 straight to -1, which means gone.
    const Case cases[] = {
        {youngBush, {1, 2, 3, 4, 4}},    // no berries to make, so it stays ripe
        {chest, {5, 4, 3, 2, 1, 0, 0}},  // stays, opened
        {radish, {8, 7, 6, 5, 4, 3, 2, 1, -1}},
    };
    for (const Case& each : cases) {
        Board board(each.drawing);
        // A copy, because the radish takes its params with it when it leaves.
        const std::vector<CellPosition> all = board.at(0, 0).getTopComponent()->params().cells;
        std::vector<int> stages{stageOf(board)};
        while (stages.size() < each.stages.size()) {
            // Blows on all the cells take turns with blows on the last one alone; either kind must
            // take a single stage.
            hit(board, Hit::BOMB, stages.size() % 2 ? all : std::vector{all.back()});
            stages.push_back(stageOf(board));
        }
        EXPECT_EQ(stages, each.stages);
        EXPECT_EQ(board.at(1, 1).isEmpty(), each.stages.back() == -1);
    }
}

TEST(Multicell, TakesOneStageForEachMatchBesideIt) {
    // The row of 1s under the chest touches three of its cells but counts once: 5 becomes 4. With
    // "222" a second match stands on its right and makes it 3.
    for (const auto& [column, stage] : {std::pair("345", 4), std::pair("222", 3)}) {
        std::string drawing;
        for (int row = 0; row < 3; ++row) {
            drawing += ".+chest .+chest .+chest " + std::string(1, column[row]) + "\n";
        }
        Board board(drawing + "1 1 1 .");
        board.scope->fitter().checkFitCells();
        EXPECT_EQ(stageOf(board), stage);
    }
}

TEST(Multicell, KeepsItsStageWhenTheBoardIsSaved) {
    for (const char* drawing : {youngBush, chest, radish}) {
        Board board(drawing);
        for (int i = 0; i < 3; ++i) hit(board, Hit::HAMMER, {{1, 1}});
        const int stage = stageOf(board);
        const std::vector<GameCellAsset> saved = board.field.save();
        // One more blow after the save, so that loading has something to undo: the chest goes from
        // 2 to 1 and must come back to 2.
        hit(board, Hit::HAMMER, {{1, 1}});
        board.field.updateCellsFromLevelAsset(saved);
        EXPECT_EQ(stageOf(board), stage);
    }
}

TEST(Multicell, MustBeWhole) {
    // One cell of nine, three cells of four and half a totem: the board refuses each of them while
    // it is built.
    EXPECT_THROW(Board(".+chest"), DataError);
    EXPECT_THROW(Board(".+radish .+radish\n.+radish ."), DataError);
    EXPECT_THROW(Board("1 2+totem1_h"), DataError);
}

// ---- The barberry bush ----

/// A bush after so many hits, with two rows of cells to its right.
struct Bush : Board {
    Bush(const std::string& first, const std::string& second, int hits, uint64_t seed = 1)
        : Board(".+barbaris .+barbaris " + first + "\n.+barbaris .+barbaris " + second, seed) {
        while (hits-- > 0) hit(*this, Hit::BOMB, {{1, 1}});
    }
    // Reads the two rows from left to right without the bush: the last character of the item's
    // name, so '5' for a berry, or '#' for a hole.
    std::string items() {
        std::string text;
        for (const GameCell& each : field.gameCells()) {
            if (each.columnIndex() > 1)
                text += each.isGameCell() ? nameOf(each.itemType()).back() : '#';
        }
        return text;
    }
};

TEST(Barbaris, TurnsThreeItemsIntoBerriesOnceRipe) {
    struct Case {
        const char* name;
        std::string first, second, after;
        int stage;
    };
    // Giving its berries puts the bush back to stage 1, even if it found fewer than three items.
    // Iced items and those that are berries already don't count; with no others it stays ripe at
    // 4. In the last case the middle 1 is passed over because the berries would touch, and the
    // lone 1 in the lower row is taken.
    const Case cases[] = {
        {"no more than three", "1 # 2", "# 3 #", "5#5#5#", 1},
        {"as many as there are", "1 # 5", "# 2+ice1 #", "5#5#2#", 1},
        {"none yet", "1+ice1 # 5", "# # #", "1#5###", 4},
        {"not beside others while there is room", "1 1 5 # 2", "# # # 1 #", "515#5###5#", 1},
    };
    for (const Case& each : cases) {
        Bush bush(each.first, each.second, 3);
        EXPECT_EQ(bush.items(), each.after) << each.name;
        EXPECT_EQ(stageOf(bush), each.stage) << each.name;
    }
}

TEST(Barbaris, ScattersItsBerries) {
    for (uint64_t seed = 0; seed < 50; ++seed) {
        Bush bush("1 2 1 2", "2 1 2 1", 3, seed);
        int berries = 0;
        for (const GameCell& each : bush.field.gameCells()) {
            // The drawing has only 1s and 2s, so an item5 is a berry that the bush made.
            if (each.itemType() != GameItemType::ITEM5) continue;
            ++berries;
            EXPECT_TRUE(each.getAllNeighborCellsByType(GameItemType::ITEM5).empty());
        }
        EXPECT_EQ(berries, 3);
    }
}

TEST(Barbaris, GivesItsBerriesWhenItWasRipeInASavedBoard) {
    Bush bush("1+ice1 #", "# #", 3);
    const std::vector<GameCellAsset> ripe = bush.field.save();
    bush.field.updateCellsFromLevelAsset(ripe);
    // The bush itself isn't hit: a freed item beside it is enough, and the loaded bush must still
    // know that it is ripe.
    hit(bush, Hit::BOMB, {{0, 2}});  // breaks the ice
    EXPECT_EQ(bush.items(), "5###");
    EXPECT_EQ(stageOf(bush), 1);
}

// ---- The totem ----

TEST(Totem, LeavesWithItsItemsWhenNothingHidesIt) {
    struct Case {
        const char* name;
        const char* before;
        const char* after;
    };
    // The hit falls on column 1. When its last ice breaks, the totem goes with the 1 of column 0,
    // but the 2 that was under the ice stays. A blender on the totem stays behind too.
    const Case cases[] = {
        {"still hidden", "1+totem1_h 2+totem1_h+ice2", "1+totem1_h 2+totem1_h+ice1"},
        {"the last ice breaks", "1+totem1_h 2+totem1_h+ice1", ". 2"},
        {"powerups don't hide it", "1+totem1_h .+totem1_h+blender", ". .+blender"},
    };
    for (const Case& each : cases) {
        Board board(each.before);
        // The totem has to leave in the wave of the blow that uncovers it, so no plan may have a
        // second wave.
        board.scope->signal<NtfDestroyPlanApplied>().add(
            nullptr, [](DestroyPlan* plan) { EXPECT_LE(plan->waves.size(), 1u); });
        hit(board, Hit::FITTER, {{0, 1}});
        EXPECT_EQ(draw(board.field), each.after) << each.name;
    }
}

TEST(Totem, WaitsForAnItemToGoWith) {
    Board board(".+totem1_h+snail .+totem1_h+snail 1");
    // Snails cover both cells here and there is no item to take, so the totem has to stay. If it
    // left now, the 1 swapped onto it below would remain.
    board.field.createMAGic();
    board.at(0, 1).swapWith(board.at(0, 2));
    board.field.createMAGic();
    EXPECT_EQ(draw(board.field), ".+snail . .+snail");
}

TEST(Totem, KeepsItsIdWhenItHasLeft) {
    Board board(
        "1+totem2_h 2+totem2_h 3+totem2_h 4+totem2_h\n3+totem2_h 4+totem2_h 1+totem2_h "
        "2+totem2_h+ice1");
    // The reference keeps the component alive after it has left its cell, so its id must not
    // depend on the board.
    const Ref<GameComponent> totem = board.at(0, 0).components().front();
    hit(board, Hit::FITTER, {{1, 3}});
    ASSERT_FALSE(totem->cell());
    EXPECT_EQ(totem->id(), "totem2_h");
}

}  // namespace
}  // namespace match3::test
