/*
 * Finds cells whose items can be given up and swaps items for new objects. The swap is reported as
 * a destroy plan of one wave, so it goes through the same signal as an applied plan.
 */
#include "match3/creators/item_replacement.h"

#include "match3/destroyer/destroy_plan.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"
#include "match3/tasks/game_tasks_list.h"

namespace match3 {

std::vector<GameCell*> cellsWithSpareItems(LevelScope& scope) {
    std::vector<GameCell*> cells;
    for (GameCell& each : scope.field().gameCells()) {
        if (each.hasFreeItem() && !scope.tasks().containsTaskWithId(nameOf(each.itemType()))) {
            cells.push_back(&each);
        }
    }
    return cells;
}

void replaceItems(LevelScope& scope, std::vector<GameComponentCreationParams> objects,
                  DestroyerType as, GameObjectCreatorType by) {
    if (objects.empty()) return;
    const Ref<DestroyPlan> plan = make<DestroyPlan>(as);
    DestroyWave& wave = plan->addWave();
    for (const GameComponentCreationParams& each : objects) {
        DestroyNode& node = wave.nodes.emplace_back(*each.cell, as);
        // The item type has to be read before applyDestroy changes the cell.
        node.destroyTargets.push_back(DestroyTarget::ofItem(each.cell->itemType()));
        each.cell->applyDestroy(node);
    }
    plan->componentsToCreateAfterDestroy = std::move(objects);
    // Listeners hear of the lost items before the new objects are made. From here on the list
    // belongs to the plan, as objects has been moved from.
    scope.signal<NtfDestroyPlanApplied>().dispatch(plan.get());
    scope.field().createGameComponents(plan->componentsToCreateAfterDestroy, by);
}

}  // namespace match3
