/*
 * Gives the item creators their turns by priority over one shared list of cells, then announces
 * all their plans in a single signal and has the fitter check the cells.
 */
#include "match3/creators/game_item_creator_manager.h"

#include "match3/field/match3_game_field.h"
#include "match3/fitter/fitter.h"
#include "match3/level/level_scope.h"

namespace match3 {

void GameItemCreatorManager::register_(IGameItemCreator& creator) {
    creators_.add(creator, [](const auto& each) { return priority(each.creatorType()); });
    scope_.get<PrestepCompleteGameObjectCreatorManager>().register_(*this);
}

void GameItemCreatorManager::checkGameObjectsToCreate() {
    // With no creators left the manager signs itself off; register_ signs it on again.
    if (creators_.empty()) {
        scope_.get<PrestepCompleteGameObjectCreatorManager>().unregister(*this);
        return;
    }
    std::vector<GameCell*> candidates;
    for (GameCell& each : scope_.field().gameCells()) {
        if (each.isGameCell()) candidates.push_back(&each);
    }
    std::vector<GameItemCreationPlan> plans;
    for (const Ref<IGameItemCreator>& each : creators_.copy()) {
        std::optional<GameItemCreationPlan> plan = each->checkGameItemsToCreate(candidates);
        if (!plan) continue;
        // Cells just used leave the list: if the first creator takes 3 of 10, the next one chooses
        // among 7.
        for (const GameItemCreationNode& node : plan->nodes) std::erase(candidates, node.cell);
        plans.push_back(std::move(*plan));
    }
    if (plans.empty()) return;
    scope_.signal<NtfGameItemsCreated>().dispatch(plans);
    scope_.fitter().checkFitCells();
}

}  // namespace match3
