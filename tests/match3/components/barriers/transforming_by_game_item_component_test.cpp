/*
 * Plays short scripts of blows against a component that takes the colour of a match beside it and
 * leaves with a later one. `after` turns each word into a destroy plan, dispatches it as created
 * and tells the awaited item and the level, or "gone". The table runs the same scripts on the
 * rainbow flower and the chameleon, which differ once a second colour comes.
 */
#include "match3/components/barriers/transforming_by_game_item_component.h"

#include <gtest/gtest.h>

#include "match3/boards.h"

namespace match3::test {
namespace {

/// A blow is a hammer's; a digit a hit beside a match of that colour; "=" another one by the same
/// match. Plans are divided by blanks.
std::string after(const std::string& id, const std::string& blows) {
    Board board(".+" + id);
    GameCell& cell = board.at(0, 0);
    GameCell matched;
    FitCells group;
    GameItemType colour = GameItemType::NONE;
    std::istringstream plans(blows);
    for (std::string word; plans >> word;) {
        Ref<DestroyPlan> plan = make<DestroyPlan>(DestroyerType::FITTER);
        for (char each : word) {
            // Each blow gets a wave of its own: "22" is two waves of one plan, "2 2" is two plans.
            std::vector<DestroyNode>& nodes = plan->addWave().nodes;
            if (each == 'h') {
                nodes.emplace_back(cell, DestroyerType::HAMMER);
                continue;
            }
            if (each != '=') {
                colour = static_cast<GameItemType>(each - '1');
                // A new group for each digit, even for the same colour. Its cells are always the
                // same, so only the pointer tells "22", two matches, from "2=", one match that
                // hits twice.
                group = std::make_shared<const std::vector<GameCell*>>(1, &matched);
            }
            nodes.push_back(DestroyNode::besideMatch(cell, matched, group, colour,
                                                     DestroyerType::NEIGHBOR_FITT));
        }
        plan = DestroyPlan::createProgressiveDestroyPlan(DestroyerType::FITTER, plan);
        board.scope->signal<NtfDestroyPlanCreated>().dispatch(plan.get());
    }
    // The answer is read after a save and a load, so colour and level have to survive both.
    board.field.updateCellsFromLevelAsset(board.field.save());
    if (cell.components().empty()) return "gone";
    // The cast is unchecked: pass `after` only ids whose component is of this class.
    const auto* top = static_cast<TransformingByGameItemComponent*>(cell.getTopComponent());
    return std::string(nameOf(top->waitingForGameItem())) + " " + std::to_string(top->level());
}

TEST(TransformingByGameItemComponent, TakesTheColourOfAMatchAndLeavesWithTheNextOne) {
    struct Case {
        const char* blows;
        const char* flower;
        const char* chameleon;
    };
    // With "2 5" the flower goes on waiting for item2, while the chameleon turns to item5 and its
    // level falls from -1 to -2. A hammer does nothing before a colour is taken and removes either
    // of them afterwards.
    const Case cases[] = {
        {"h", "none 1", "none 1"},       {"2", "item2 -1", "item2 -1"},
        {"2 2", "gone", "gone"},         {"2 h", "gone", "gone"},
        {"2 5", "item2 -1", "item5 -2"}, {"2 5 5", "item2 -1", "gone"},
        {"2=", "item2 -1", "item2 -2"},  {"22", "gone", "gone"},
        {"2h", "gone", "gone"},          {"h2", "item2 -1", "item2 -1"},
        {"25 5", "item2 -1", "gone"},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(after("rainbow_flower", each.blows), each.flower) << each.blows;
        EXPECT_EQ(after("chameleon", each.blows), each.chameleon) << each.blows;
    }
}

TEST(Chameleon, HasAnIdForEachColour) {
    EXPECT_EQ(getIdForItem(GameComponentType::CHAMELEON, GameItemType::ITEM3), "chameleon_item3");
    EXPECT_EQ(paramsOf("chameleon_item3").itemType, GameItemType::ITEM3);
    EXPECT_EQ(paramsOf("rainbow_flower").itemType, GameItemType::NONE);
}

}  // namespace
}  // namespace match3::test
