#include "match3/energy/energy_accumulator.h"

#include <gtest/gtest.h>

#include "match3/boards.h"

namespace match3::test {
namespace {

Ref<LevelAsset> levelWithEnergy(const std::string& drawing) {
    Ref<LevelAsset> level = levelOf(drawing);
    level->energy.components = {{GameComponentType::BOMB, {1, 2, 3}}};
    return level;
}

int countOf(const GameField& field, GameComponentType type) {
    int count = 0;
    for (const GameCell& each : field.gameCells()) count += each.contains(type);
    return count;
}

TEST(Energy, CountsEveryFurtherBombTwice) {
    struct Case {
        const char* bombs;
        std::vector<CellPosition> hits;
        int released;
    };
    const std::string gap = " # # # # # ";
    const std::string one = ".+bomb1" + gap + ".+bomb3";
    const std::string three = ".+bomb1" + gap + ".+bomb1" + gap + ".+bomb1";
    const Case cases[] = {
        {one.c_str(), {{0, 0}}, 1},           {one.c_str(), {{0, 0}, {0, 6}}, 7},
        {one.c_str(), {{0, 6}, {0, 0}}, 5},   {three.c_str(), {{0, 0}, {0, 6}, {0, 12}}, 5},
        {"1 .+blender", {{0, 0}, {0, 1}}, 0},
    };
    for (const Case& each : cases) {
        Board board(levelWithEnergy(each.bombs));
        int released = 0;
        board.scope->signal<NtfGameEnergyReleased>().add(nullptr,
                                                         [&](int units) { released = units; });
        hit(board, DestroyerType::HAMMER, each.hits);
        EXPECT_EQ(released, each.released) << each.bombs;
    }
}

TEST(Energy, TurnsItemsIntoBlenders) {
    struct Case {
        const char* drawing;
        int stored;
        int blenders;
        int left;
    };
    const Case cases[] = {
        {"1 2 3", 4, 0, 4},  {"1 2 3", 5, 1, 0},
        {"1 2 3", 12, 2, 2}, {"1 2+ice1 .+frog_food_item1", 15, 1, 10},
        {".", 5, 0, 5},
    };
    for (const Case& each : cases) {
        Board board(levelWithEnergy(each.drawing));
        auto& energy = board.scope->get<EnergyAccumulator>();
        board.scope->signal<NtfGameEnergyReleased>().dispatch(each.stored);
        EXPECT_EQ(energy.totalUnitsCount(), each.stored);
        board.field.checkGameObjectsToCreate(true);
        EXPECT_EQ(countOf(board.field, GameComponentType::BLENDER), each.blenders) << each.drawing;
        EXPECT_EQ(energy.totalUnitsCount(), each.left);
    }
}

TEST(Energy, StopsComingInWhenTheLevelIsWon) {
    Board board(levelWithEnergy("1 2 3"));
    auto& energy = board.scope->get<EnergyAccumulator>();
    board.scope->signal<NtfGameEnergyReleased>().dispatch(6);
    board.scope->signal<NtfGameAllTasksCompleted>().dispatch();
    board.scope->signal<NtfGameEnergyReleased>().dispatch(6);
    EXPECT_EQ(energy.totalUnitsCount(), 6);
    board.field.checkGameObjectsToCreate(true);
    EXPECT_EQ(energy.totalUnitsCount(), 1);
}

}  // namespace
}  // namespace match3::test
