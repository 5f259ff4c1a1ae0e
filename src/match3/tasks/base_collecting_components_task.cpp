/*
 * Measures progress of a collecting goal in hits, by walking each cell's stack from the bottom and
 * adding up what the wanted object and its cover still need. Objects not found on the board are
 * added at a flat rate.
 */
#include "match3/tasks/base_collecting_components_task.h"

#include <algorithm>

#include "match3/components/multicell/multicell_game_component.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"

namespace match3 {

int weightOf(const GameComponent& component) {
    // An object that loses a level with each hit weighs its level; others weigh 1.
    return component.specification().reduceLevelOnDestroy ? component.level() : 1;
}

BaseCollectingComponentsTask::Share BaseCollectingComponentsTask::shareOf(
    const GameComponent& component) const {
    return {.units = 1, .hits = weightOf(component)};
}

double BaseCollectingComponentsTask::getPreciseProgress(double total, int left,
                                                        int unitsOfEach) const {
    if (progress() == 1) return 1;
    double remaining = 0;
    for (const GameCell& cell : scope().field().gameCells()) {
        Share own{0, 0};
        int hits = 0;
        const GameComponent* below = nullptr;
        for (const Ref<GameComponent>& each : cell.components()) {
            if (each->type() == collecting_ && isComponentCorrectForCollecting(*each)) {
                own = shareOf(*each);
                hits += own.hits;
                // From here on `left` counts only objects not met on the board; it stops at 0 if
                // the board holds more than are needed.
                left = std::max(left - 1, 0);
            } else if (hits > 0) {
                // A powerup goes off together with what it lies on.
                const IDestroyer* powerup = each->asDestroyer();
                if (!powerup) {
                    hits += weightOf(*each);
                } else if (below->canBeDestroyedBy(powerup->destroyerType())) {
                    // `below` is set here, since hits above 0 mean that an object was met earlier
                    // in the stack.
                    hits += weightOf(*each) - 1;
                }
            }
            below = each.get();
        }
        // An object that spans several cells counts on its base. On its other cells only what
        // covers it does.
        if (own.units == 0 && hits > own.hits) hits -= own.hits;
        remaining += hits;
        // With total 10, left 8 and one object on the board needing 4 hits for 1 unit, total
        // becomes 13 and remaining 4 + 7 = 11, so progress is 2/13.
        total += std::max(hits - own.units, 0);
    }
    remaining += static_cast<double>(left) * unitsOfEach;
    return total > 0 ? (total - remaining) / total : 0;
}

}  // namespace match3
