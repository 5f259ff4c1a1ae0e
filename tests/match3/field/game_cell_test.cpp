#include "match3/field/game_cell.h"

#include <gtest/gtest.h>

#include "match3/boards.h"

namespace match3::test {
namespace {

using enum DirectionType;

TEST(GameCell, KnowsItsNeighboursAcrossHoles) {
    Board board(R"(1 2 3
                   4 # 5
                   6 1 2)");
    GameCell& top = board.at(0, 1);
    EXPECT_EQ(top.getNeighborCell(BOTTOM), nullptr);
    EXPECT_EQ(top.getNeighborCell(BOTTOM, false), &board.at(1, 1));
    EXPECT_EQ(top.getDirectionCellByDepth(BOTTOM, 2), &board.at(2, 1));
    EXPECT_EQ(top.getDirectionCellByDepth(TOP, 0), nullptr);
    EXPECT_EQ(board.at(0, 0).getAllNeighborCells().size(), 3u);
    EXPECT_EQ(board.at(1, 1).getAllNeighborCells().size(), 8u);
}

TEST(GameCell, FindsTheLinesThatMakeAMatch) {
    const auto run = [](const std::string& drawing, int row, int column) {
        Board board(drawing);
        std::string found;
        for (GameCell* each : board.at(row, column).getFitNeighborCells(GameItemType::ITEM1)) {
            found += each->id();
        }
        return found;
    };
    EXPECT_EQ(run("1 1 1 2", 0, 0), "[0;1][0;2]");
    EXPECT_EQ(run("1 1 1 2", 0, 1), "[0;0][0;2]");
    EXPECT_EQ(run("1 1 1 2", 0, 3), "[0;2][0;1][0;0]");  // whatever lies here itself
    EXPECT_EQ(run("1 1 2 1", 0, 0), "");
    EXPECT_EQ(run("1 1 1\n1 2 3\n1 2 3", 0, 0), "[0;1][0;2][1;0][2;0]");
    EXPECT_EQ(run("1 1 1\n2 1 3\n2 1 3", 0, 0), "[0;1][0;2][1;1][2;1]");
    EXPECT_EQ(run("1 1+ice1 1", 0, 0), "[0;1][0;2]");  // ice lets the item match
    EXPECT_EQ(run("1 1+boards1 1", 0, 0), "");
    EXPECT_EQ(run("1 .+frog_food_item1 1", 0, 0), "[0;1][0;2]");

    Board board("1 .+frog_food_item1 1");
    board.at(0, 1).setItemType(GameItemType::EMPTY);  // as the editor leaves a cell
    EXPECT_EQ(board.at(0, 0).getFitNeighborCells(GameItemType::ITEM1).size(), 2u);
}

TEST(GameCell, LoadsAndSavesItsStack) {
    Board board("1+typed_cell_silver+ice2 .+ground2_bomb3 .+stone1 .+ground1_seed");
    const GameCell& hiding = board.at(0, 1);
    ASSERT_EQ(hiding.components().size(), 2u);
    EXPECT_EQ(hiding.components()[0]->id(), "bomb3");
    EXPECT_EQ(hiding.save().gameComponents.size(), 1u);

    const std::string before = draw(board.field);
    board.field.updateCellsFromLevelAsset(board.field.save());
    EXPECT_EQ(draw(board.field), before);

    board.at(0, 1).removeComponent(*board.at(0, 1).components().front());
    EXPECT_THROW(board.field.save(), Error);
}

TEST(GameCell, SwapsOnlyForAMatch) {
    struct Case {
        const char* drawing;
        bool legal;  // the two cells at the left end
    };
    const Case cases[] = {
        {"2 1 3 4\n1 2 3 4\n1 3 4 4", true},
        {"2 1 3 4\n1 2 3 4\n3 3 4 4", false},
        {"1 . 1 1", true},                    // into an empty cell
        {"1+chain1 2 1 1", false},            // tied down
        {".+thorn 1 3\n1 2 2\n1 2 2", true},  // the item matches in the thorn's place
        {".+thorn 1 3\n1 2 2\n3 2 2", false},
        {".+thorn .+bomb1 3", true},
        {"1 .+snail 1 1", true},
    };
    for (const Case& each : cases) {
        Board board(each.drawing);
        const std::string before = draw(board.field);
        EXPECT_EQ(board.at(0, 0).canSwapWith(board.at(0, 1)), each.legal) << each.drawing;
        EXPECT_EQ(board.at(0, 1).canSwapWith(board.at(0, 0)), each.legal) << each.drawing;
        EXPECT_EQ(draw(board.field), before);
    }
}

}  // namespace
}  // namespace match3::test
