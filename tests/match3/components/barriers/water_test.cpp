/*
 * Checks how water spreads when matches, powerups and boosters strike a cell that has it, and how
 * ducks take it further. `flowOf` listens to the applied destroy plans while an action runs and
 * writes down the wave and the cell of each new water, so the tests compare the order of the flow
 * as well as the final drawing. Waves count from 0 and cells are written as row and column.
 */
#include "match3/components/barriers/water.h"

#include <gtest/gtest.h>

#include "match3/boards.h"
#include "match3/fitter/fitter.h"
#include "match3/powerups/powerup_activator.h"

namespace match3::test {
namespace {

/// Where new water came in: one line a plan, "1:[0;2]" for the second wave.
std::string flowOf(Board& board, const std::function<void()>& act) {
    std::string story;
    // The listener writes to the local `story` through a reference, so it has to be removed before
    // the function returns.
    const Slot slot =
        board.scope->signal<NtfDestroyPlanApplied>().add(nullptr, [&](const DestroyPlan* plan) {
            for (size_t i = 0; i < plan->waves.size(); ++i) {
                for (const auto& each :
                     plan->waves[i].componentCreationPlan.getAllCreatedComponents()) {
                    // Plans may create other components too; these are left out of the story.
                    if (each.componentType != GameComponentType::WATER) continue;
                    story += std::to_string(i) + ":" + each.cell->id() + " ";
                }
            }
        });
    act();
    // `slot` is const, so a copy of it is removed; the copy stands for the same connection.
    Slot(slot).remove();
    return story;
}

TEST(Water, FlowsWithMatchesThatTouchIt) {
    struct Case {
        const char* before;
        const char* flow;
    };
    // In the first row water starts at column 0 and reaches column 1 in wave 0 and column 2 in
    // wave 1; the 2 outside the match stays dry. A gold cell or ice at column 1 gets no water but
    // lets it pass, so column 2 still gets it in wave 1. Ice on the water itself stops the flow.
    const Case cases[] = {
        {"1+water 1 1 2", "0:[0;1] 1:[0;2] "},
        {"1 1 1 2", ""},
        {"1+water 1+exit 1+generator_point 2", "0:[0;1] 1:[0;2] "},
        {"1+water+exit 1+portal_appear 1+portal_disappear 2", "0:[0;1] 1:[0;2] "},
        {"1+water+ice1 1 1 2", ""},
        {"1+water 1+typed_cell_gold 1 2", "1:[0;2] "},
        {"1+water 1+ice1 1 2", "1:[0;2] "},  // the ice goes, its item stays
    };
    for (const Case& each : cases) {
        Board board(each.before);
        EXPECT_EQ(flowOf(board, [&] { board.scope->fitter().checkFitCells(); }), each.flow)
            << each.before;
    }
}

TEST(Water, FlowsWithPowerupsThatGoOffOnIt) {
    struct Case {
        const char* name;
        const char* before;
        const char* after;
    };
    // A bomb clears two cells to each side. In the fourth case the first bomb goes off at column 3
    // and sets off the one on water at column 5, so columns 3 to 7 get wet, while 1 and 2, which
    // only the first bomb reaches, stay dry.
    const Case cases[] = {
        {"a bomb moved onto water", "1 2 .+bomb1 3+water 4 5",
         "1 .+water .+water .+water .+water .+water"},
        {"a bomb moved off it", "1 2 .+water+bomb1 3 4 5",
         "1 .+water .+water .+water .+water .+water"},
        {"one that it sets off", "1 2 .+bomb1 3 4+water .+bomb1 5 6", "1 . . . .+water . . ."},
        {"one that lies on water", "1 2 .+bomb1 3 4 .+water+bomb1 5 6",
         "1 . . .+water .+water .+water .+water .+water"},
        {"not under ice", "1 2 .+bomb1 3+water+ice1 4 5", "1 2 .+bomb1 3+water+ice1 4 5"},
    };
    for (const Case& each : cases) {
        // The last bomb is a move that stays, so nothing is shuffled.
        Board board(std::string(each.before) + " # .+bomb1");
        // Ice on the water forbids the swap, so in the last case the board must stay as it was
        // drawn.
        if (board.at(0, 2).canSwapWith(board.at(0, 3))) {
            board.field.swap(board.at(0, 2), board.at(0, 3));
        }
        EXPECT_EQ(draw(board.field), std::string(each.after) + " # .+bomb1") << each.name;
    }
    // The ice, the stone and the gold are gone afterwards, yet their cells stay dry, since they
    // were covered when the thunderbolt struck. The water still reaches column 7 behind them.
    Board board("1 .+water+thunderbolt_item1_h 1 2 3+ice1 .+stone1 4+typed_cell_gold 5");
    board.scope->fitter().checkFitCells();
    EXPECT_EQ(draw(board.field), ".+water .+water .+water .+water 3 . . .+water")
        << "a thunderbolt in a match";
}

TEST(Water, FlowsWithBoostersThatStrikeIt) {
    // The least a bonus needs to be: the type chooses the activator, and taking it costs nothing.
    class Booster final : public IGameBonus {
    public:
        explicit Booster(BonusType type) : type_(type) {}
        BonusType type() const override { return type_; }
        int price() const override { return 0; }
        void take() override {}

    private:
        BonusType type_;
    };
    // Builds a new board for each strike, so no strike finds the water of an earlier one.
    const auto strike = [](BonusType type, int column) {
        Board board("2 3 4+water 5 .+stone2 6");
        const Ref<Booster> booster = make<Booster>(type);
        return flowOf(board, [&] {
            createPowerupActivator(*booster, *board.scope)->applyToCell(board.at(0, column));
        });
    };
    // The wave is the distance from column 2: 1 for columns 1 and 3, 2 for column 0 and 3 for
    // column 5. Column 4 is skipped because of its stone.
    EXPECT_EQ(strike(BonusType::SUPER_HAMMER, 2), "1:[0;1] 1:[0;3] 2:[0;0] 3:[0;5] ");
    // The struck cell itself must have water; having it next door isn't enough.
    EXPECT_EQ(strike(BonusType::SUPER_HAMMER, 1), "");
    EXPECT_EQ(strike(BonusType::HAMMER, 2), "");

    // The blow opens the chest, which stays where it is.
    Board board(R"(1       .+chest:1 .+chest:1 .+chest:1
                   2+water .+chest:1 .+chest:1 .+chest:1
                   3       .+chest:1 .+chest:1 .+chest:1)");
    const Ref<Booster> hammer = make<Booster>(BonusType::SUPER_HAMMER);
    createPowerupActivator(*hammer, *board.scope)->applyToCell(board.at(1, 0));
    EXPECT_TRUE(board.at(1, 1).getTopComponent()->destroyed());
    // Water runs up and down column 0, but the cells of the opened chest stay dry because the
    // chest still stands on them.
    for (const GameCell& each : board.field.gameCells()) {
        EXPECT_EQ(each.contains(GameComponentType::WATER), each.columnIndex() == 0) << each.id();
    }
}

TEST(Water, KnowsWhereItCanStillCome) {
    Board board(
        "1 2+water .+water .+clover1_clockwise 3 4+portal_appear .+thorn # 5 6+ice1\n"
        ". 1+portal_disappear . . . . . . . .");
    const WaterManager& water = board.scope->get<WaterManager>();
    EXPECT_EQ(water.canCreateWaterCellsCount(), 16);
    // An empty cell and one with a thorn can take water; the one with ice can't as long as the ice
    // is there.
    EXPECT_FALSE(WaterManager::isCellBlockedForCreatingWater(board.at(1, 0)));
    EXPECT_FALSE(WaterManager::isCellBlockedForCreatingWater(board.at(0, 6)));
    EXPECT_TRUE(WaterManager::isCellBlockedForCreatingWater(board.at(0, 9)));
    const auto* shore =
        static_cast<Water*>(board.at(0, 1).getComponentByComponentType(GameComponentType::WATER));
    // Of the neighbours of column 1 only the one on its right has water.
    EXPECT_EQ(shore->allWithWaterDirections(), DirectionTypes{DirectionType::RIGHT});
}

TEST(Duck, DrinksOneWaveAfterTheWaterBesideIt) {
    struct Case {
        const char* before;
        const char* flow;
        const char* after;
    };
    // A duck beside new water gets its own one wave later: wave 1 wets column 2, so the duck at
    // column 3 follows in wave 2. The second duck stays, as a duck's water doesn't feed the next
    // one. Water at a corner doesn't count, nor does a duck drink that sits on water already.
    const Case cases[] = {
        {"1+water 1 1 .+duck .+duck", "0:[0;1] 1:[0;2] 2:[0;3] ",
         ".+water .+water .+water .+water .+duck"},
        {"1+water 1 1\n2 .+duck 3", "0:[0;1] 1:[0;2] 1:[1;1] ",
         ".+water .+water .+water\n2 .+water 3"},
        {"1+water 1 1 2\n2 3 4 .+duck", "0:[0;1] 1:[0;2] ",
         ".+water .+water .+water 2\n2 3 4 .+duck"},
        {"1+water 1 1 .+water+duck", "0:[0;1] 1:[0;2] ", ".+water .+water .+water .+water+duck"},
    };
    for (const Case& each : cases) {
        Board board(each.before);
        EXPECT_EQ(flowOf(board, [&] { board.scope->fitter().checkFitCells(); }), each.flow)
            << each.before;
        EXPECT_EQ(draw(board.field), each.after);
    }
}

}  // namespace
}  // namespace match3::test
