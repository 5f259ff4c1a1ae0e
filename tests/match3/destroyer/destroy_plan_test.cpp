#include <gtest/gtest.h>

#include "match3/boards.h"

namespace match3::test {
namespace {

constexpr DestroyerType BOMB = DestroyerType::BOMB;

TEST(DestroyPlan, ShapesSpreadOneStepAWave) {
    Board board(plainDrawing(9, 9));
    GameCell& middle = board.at(4, 4);
    EXPECT_EQ(drawWaves(board.field, *DestroyPlan::getCircle(BOMB, BOMB, middle, 4)),
              "--44444--\n"
              "-4433344-\n"
              "443222344\n"
              "432111234\n"
              "432101234\n"
              "432111234\n"
              "443222344\n"
              "-4433344-\n"
              "--44444--");
    EXPECT_EQ(drawWaves(board.field, *DestroyPlan::getTripleCross(BOMB, BOMB, board.at(0, 1))),
              "101234567\n"
              "111234567\n"
              "222------\n"
              "333------\n"
              "444------\n"
              "555------\n"
              "666------\n"
              "777------\n"
              "888------");
}

TEST(DestroyPlan, LinesCrossHoles) {
    Board board("1 # 2 3\n4 5 # 6\n1 2 3 4");
    EXPECT_EQ(drawWaves(board.field, *DestroyPlan::getSingleCross(BOMB, BOMB, board.at(0, 2))),
              "2101\n--1-\n--2-");
}

TEST(DestroyPlan, PowerupsThatAreHitJoinInTheSameTime) {
    Board board("1 2 .+bomb1 3 4 5\n2 3 4 5 6 1");
    const auto plan = DestroyPlan::createProgressiveDestroyPlan(
        BOMB, DestroyPlan::getRay(BOMB, BOMB, board.at(0, 0), DirectionType::RIGHT));
    EXPECT_EQ(drawWaves(board.field, *plan), "012345\n43334-");
    EXPECT_EQ(draw(board.field), "1 2 .+bomb1 3 4 5\n2 3 4 5 6 1");  // planning changes nothing
}

TEST(DestroyPlan, EachHitMeetsWhatTheOneBeforeHasLeft) {
    const std::pair<int, const char*> cases[] = {
        {1, "1+typed_cell_gold+ice1"}, {2, "1+typed_cell_gold"}, {3, "."}, {4, "."}};
    for (const auto& [hits, left] : cases) {
        Board board("1+typed_cell_gold+ice2");
        hit(board, BOMB, std::vector<CellPosition>(static_cast<size_t>(hits), {0, 0}));
        EXPECT_EQ(draw(board.field), left) << hits;
    }
}

TEST(DestroyPlan, MergedPlansHitACellOnceOnlyWhenAsked) {
    Board board("1 2 3");
    for (const bool unique : {true, false}) {
        const auto merged = DestroyPlan::mergePlans(
            {DestroyPlan::getRay(BOMB, BOMB, board.at(0, 0), DirectionType::RIGHT),
             DestroyPlan::getRay(BOMB, BOMB, board.at(0, 2), DirectionType::LEFT)},
            BOMB, unique);
        size_t hits = 0;
        for (const DestroyWave& wave : merged->waves) hits += wave.nodes.size();
        EXPECT_EQ(hits, unique ? 3u : 6u);
        EXPECT_EQ(drawWaves(board.field, *merged), "010");
    }
}

}  // namespace
}  // namespace match3::test
