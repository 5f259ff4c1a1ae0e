/*
 * Turns the description of a goal into a live task, with the class chosen by the asset's type.
 * GameTasksList::init() calls it once for each goal of the level and keeps the results as
 * GameTask, so the list never deals with the concrete classes.
 */
#include "match3/tasks/game_task_type.h"

#include "match3/tasks/board_state_tasks.h"
#include "match3/tasks/collection_tasks.h"
#include "match3/tasks/creature_tasks.h"

namespace match3 {

using enum GameTaskType;

Ref<GameTask> createTaskInstance(const GameTaskAsset& asset, LevelScope& scope) {
    // Left without a default case so that a compiler that warns of unhandled enumerators can point
    // here when a kind is added.
    switch (asset.type) {
        case CLEAR_CELLS:
            return make<ClearCellsTask>(asset, scope);
        case COLLECT_ALL_SEEDS:
            return make<CollectAllSeedsTask>(asset, scope);
        case MOVE_DOWN_COMPONENTS:
            return make<MovingDownComponentsTask>(asset, scope);
        case COLLECT_ITEMS:
            return make<CollectItemsTask>(asset, scope);
        case COLLECT_ALL_LADYBUGS:
            return make<CollectAllLadybugsTask>(asset, scope);
        case OPEN_ALL_CHESTS:
            return make<OpenAllChestsTask>(asset, scope);
        case COMPLETE_FROG_TRAIL:
            return make<CompleteFrogTrailTask>(asset, scope);
        case COLLECT_COMPONENTS_BY_COUNT:
            return make<CollectComponentsByCountTask>(asset, scope);
        case COLLECT_TRANSFORMING_BY_GAME_ITEM_COMPONENTS:
            return make<CollectTransformingByGameItemComponentsTask>(asset, scope);
        case COLLECT_ALL_RABBIT_IN_BUSHES:
            return make<CollectAllRabbitInBushesTask>(asset, scope);
        case FILL_GAME_FIELD_WITH_WATER:
            return make<FillGameFieldWithWaterTask>(asset, scope);
    }
    // Reached only by a value outside the enumerators, such as a bad number cast to the type.
    throw Error("Unknown kind of goal");
}

}  // namespace match3
