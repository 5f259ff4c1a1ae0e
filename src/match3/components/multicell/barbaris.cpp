/*
 * Lets a bush that has reached its last stage sign up with the creator manager and, when asked
 * with a list of candidate cells, turn some of them into its own item type. A hit signs it up
 * through applyDestroy, a board that is already ripe through the signals set in init. Handing out
 * a creation plan takes it off the manager's list and applies a destroy plan to the bush itself.
 */
#include "match3/components/multicell/barbaris.h"

#include <algorithm>

#include "match3/destroyer/destroy_plan.h"
#include "match3/field/game_cell.h"
#include "match3/level/level_scope.h"

namespace match3 {

void Barbaris::init() {
    if (!scope()) return;
    // A board may begin with a ripe bush, or go back to when it was ripe. One unit acts for all.
    const auto onBoardReady = [this] {
        if (cell() && cell() == baseCell() && isRipe()) creators().register_(*this);
    };
    scope()->signal<NtfMatch3GameStarted>().add(this, onBoardReady);
    scope()->signal<NtfGameFieldUpdated>().add(this, onBoardReady);
}

GameItemCreatorManager& Barbaris::creators() const {
    return scope()->get<GameItemCreatorManager>();
}

void Barbaris::applyDestroy(const DestroyNode& node, const DestroyTarget& target) {
    MulticellGameComponent::applyDestroy(node, target);
    // The base class hands the hit on to the other units with the same node, so this test holds
    // for the unit that was struck and they don't sign up as well.
    if (scope() && node.cell == cell() && isRipe()) creators().register_(*this);
}

void Barbaris::release() {
    MulticellGameComponent::release();
    if (scope()) creators().unregister(*this);
}

std::optional<GameItemCreationPlan> Barbaris::checkGameItemsToCreate(
    const std::vector<GameCell*>& candidates) {
    const std::vector<GameCell*> chosen = chooseCells(candidates);
    // With nothing to change it stays registered and keeps its level, so a later call can try
    // again.
    if (chosen.empty()) return std::nullopt;
    creators().unregister(*this);

    GameItemCreationPlan plan;
    plan.gameItemCreator = this;
    for (GameCell* each : chosen) {
        // The node records the cell's old type, so it has to be built before setItemType
        // overwrites it.
        plan.nodes.push_back({each, itemType(), each->itemType()});
        each->setItemType(itemType());
    }
    const Ref<DestroyPlan> reset = make<DestroyPlan>(DestroyerType::BARBARIS);
    reset->addWave().nodes.emplace_back(*cell(), DestroyerType::BARBARIS);
    plan.destroyPlanForCreator =
        DestroyPlan::createProgressiveDestroyPlan(DestroyerType::BARBARIS, reset);
    cell()->applyDestroy(plan.destroyPlanForCreator->waves.front().nodes.front());
    return plan;
}

/// Berries that don't lie next to others or to each other come first, so that they seldom match at
/// once.
std::vector<GameCell*> Barbaris::chooseCells(const std::vector<GameCell*>& candidates) {
    std::vector<GameCell*> apart;
    std::vector<GameCell*> others;
    for (GameCell* each : candidates) {
        if (!each->hasFreeItem() || each->itemType() == itemType()) continue;
        (each->getAllNeighborCellsByType(itemType()).empty() ? apart : others).push_back(each);
    }
    std::vector<GameCell*> chosen;
    const auto draw = [&](std::vector<GameCell*>& from) {
        const auto drawn = from.begin() + scope()->random().below(static_cast<int>(from.size()));
        chosen.push_back(*drawn);
        from.erase(drawn);
    };
    const size_t count = static_cast<size_t>(itemCount());
    while (chosen.size() < count && !apart.empty()) {
        draw(apart);
        // A drawn cell's neighbours lose their place among the first choices. If A and B touch and
        // C lies apart, drawing A moves B to the others, C comes next, and B is third.
        for (GameCell* each : chosen.back()->getAllNeighborCells(true, true)) {
            if (std::erase(apart, each) > 0) others.push_back(each);
        }
    }
    while (chosen.size() < count && !others.empty()) draw(others);
    return chosen;
}

}  // namespace match3
