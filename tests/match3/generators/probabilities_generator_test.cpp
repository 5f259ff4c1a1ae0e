#include "match3/generators/probabilities_generator.h"

#include <gtest/gtest.h>

#include "match3/boards.h"
#include "match3/steps/game_steps_counter.h"

namespace match3::test {
namespace {

using enum GeneratorStepType;

/// A block that draws one colour only.
ProbabilitiesAsset always(const char* item, double step, GeneratorStepType type) {
    return {.step = step,
            .stepType = type,
            .itemProbabilities = {{item, 100}, {"item6", 0}},
            .countProbabilities = {{1, 10}}};
}

TEST(ProbabilitiesGenerator, FillsTheTableOfGroupSizes) {
    EXPECT_EQ(countWeights({{3, 10}, {1, 30}}), (std::vector<double>{30, 20, 10, 8, 6, 4, 2, 0}));
    EXPECT_EQ(countWeights({{1, 40}, {2, 60}, {3, 0}, {4, 0}, {5, 0}, {6, 0}, {7, 0}}),
              (std::vector<double>{40, 60, 0, 0, 0, 0, 0, 0}));
    EXPECT_EQ(countWeights({{3, 9}, {10, 2}}), (std::vector<double>{9, 9, 9, 8, 7, 6, 5, 4, 3, 2}));
}

TEST(ProbabilitiesGenerator, ChangesWithTheMoves) {
    Ref<LevelAsset> level = levelOf("?");
    level->generator = GeneratorPatternAsset{
        .id = 1,
        .probabilities = {always("item3", 80, STEP_PERCENT), always("item1", 0, STEP),
                          always("item4", 4, STEP_PERCENT), always("item2", 1, STEP),
                          always("item5", -2, STEP)}};
    Board board(level);
    GameCell& cell = board.at(0, 0);
    EXPECT_EQ(cell.itemType(), GameItemType::ITEM1);
    GameStepsCounter& steps = board.scope->stepsCounter();
    const std::pair<int, GameItemType> moves[] = {{1, GameItemType::ITEM2},
                                                  {19, GameItemType::ITEM2},
                                                  {20, GameItemType::ITEM3},
                                                  {23, GameItemType::ITEM5},
                                                  {30, GameItemType::ITEM5}};
    for (const auto& [move, item] : moves) {
        steps.addSteps(10, false);
        steps.spendSteps(move - steps.currentStep());
        cell.setItemType(GameItemType::SOME);
        board.scope->get<ProbabilitiesGenerator>().generateNext();
        EXPECT_EQ(cell.itemType(), item) << move;
    }
}

TEST(ProbabilitiesGenerator, WeighsGroupsNotColours) {
    // Four colours would make a pair, which weighs 60; the other two would stand alone, for 40.
    std::array<int, 6> drawn{};
    for (uint64_t seed = 0; seed < 2000; ++seed) {
        Board board("3 4 3\n1 ? 5\n3 2 3", seed);
        ++drawn[static_cast<size_t>(board.at(1, 1).itemType())];
    }
    EXPECT_NEAR(drawn[0] + drawn[1] + drawn[3] + drawn[4], 1200, 100);
    EXPECT_NEAR(drawn[2], 400, 80);
    EXPECT_NEAR(drawn[5], 400, 80);
}

TEST(ProbabilitiesGenerator, MakesNoMatchesWhenItCanHelpIt) {
    std::string drawing;
    for (int i = 0; i < 9; ++i) drawing += "? ? ? ? ? ? ? ? ?\n";
    for (uint64_t seed = 0; seed < 20; ++seed) {
        Board board(drawing, seed);
        for (const GameCell& each : board.field.gameCells()) {
            EXPECT_FALSE(each.wouldFit(each.itemType())) << draw(board.field);
        }
    }
    Board forced("1 1 ? 2 2\n1 1 3 2 2", 1);
    EXPECT_TRUE(isRealItem(forced.at(0, 2).itemType()));
}

TEST(ProbabilitiesGenerator, RefusesPatternsThatCantBePlayed) {
    const std::vector<std::vector<ProbabilitiesAsset>> patterns = {
        {},
        {always("item1", 1, STEP)},
        {always("item1", 0.5, PROGRESS)},
        {always("item7", 0, STEP)},
        {always("none", 0, STEP)},
        {{.itemProbabilities = {{"item1", 0}}, .countProbabilities = {{1, 1}}}},
        {{.itemProbabilities = {{"item1", 1}}, .countProbabilities = {}}},
    };
    for (size_t i = 0; i < patterns.size(); ++i) {
        Ref<LevelAsset> level = levelOf("?");
        level->generator = GeneratorPatternAsset{.id = 1, .probabilities = patterns[i]};
        EXPECT_THROW(Board board(level), Error) << i;
    }
}

}  // namespace
}  // namespace match3::test
