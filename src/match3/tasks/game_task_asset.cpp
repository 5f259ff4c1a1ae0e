/*
 * Works out the target of a goal from the layout of the level. A count given in the asset wins;
 * otherwise the kind of goal decides which objects or cells are counted. Kinds that have no rule
 * for the board hand back the negative count as it is.
 */
#include "match3/tasks/game_task_asset.h"

#include <algorithm>

#include "match3/level/level_asset.h"

namespace match3 {
namespace {

/// An object that covers several cells counts on the first of them.
int countObjects(const LevelAsset& level, GameComponentType type, bool byLevel) {
    const bool byStage = specificationOf(type).hasDestroyStagesCount;
    int count = 0;
    for (int row = 0; row < level.rowCount; ++row) {
        for (int column = 0; column < level.columnCount; ++column) {
            const GameComponentParams* object = level.cell(row, column).find(type);
            if (!object) continue;
            // Where each covered cell has an entry for the object, a 2x2 chest is met four times
            // but adds only 1, at cells.front(). An empty list marks no other cells, so the object
            // counts where it stands.
            if (!object->cells.empty() && object->cells.front() != CellPosition{row, column})
                continue;
            // With byLevel, two objects of level 3 and 1 add 4 instead of 2.
            count += !byLevel ? 1 : byStage ? object->destroyStageInitialValue : object->level;
        }
    }
    return count;
}

bool hidesSeed(const GameCellAsset& cell) {
    return std::ranges::any_of(cell.gameComponents, [](const GameComponentParams& each) {
        return each.hiddenObjectType == HiddenObjectType::SEED;
    });
}

bool holdsSleepingLadybug(const GameCellAsset& cell) {
    const GameComponentParams* ladybug = cell.find(GameComponentType::LADYBUG);
    return ladybug && ladybug->level > 0;
}

bool canTakeWater(const GameCellAsset& cell) {
    // all_of holds for an empty list, so an existing cell without components counts, while a
    // single component that makes no room rules its cell out.
    return cell.type != GameCellType::NONE &&
           std::ranges::all_of(cell.gameComponents, [](const GameComponentParams& each) {
               return specificationOf(each.componentType).makesRoomForWater();
           });
}

}  // namespace

int GameTaskAsset::getCountFromLevelAsset(const LevelAsset& level) const {
    // An explicit 0 is kept as well; only a negative count goes on to the board.
    if (count >= 0) return count;
    switch (type) {
        case GameTaskType::CLEAR_CELLS:
            return countObjects(level, parse<GameComponentType>(id), byLevel);
        case GameTaskType::OPEN_ALL_CHESTS:
            return countObjects(level, GameComponentType::CHEST, false);
        case GameTaskType::COLLECT_ALL_LADYBUGS:
            return static_cast<int>(std::ranges::count_if(level.cells, holdsSleepingLadybug));
        case GameTaskType::COLLECT_ALL_SEEDS:
            return static_cast<int>(std::ranges::count_if(level.cells, hidesSeed));
        case GameTaskType::FILL_GAME_FIELD_WITH_WATER:
            return static_cast<int>(std::ranges::count_if(level.cells, canTakeWater));
        default:
            return count;
    }
}

}  // namespace match3
