/*
 * Chooses which line or cross a thunderbolt clears. By default it clears its own direction, while
 * a hit by another line may turn it. In a swap with a blender the blender makes the plan; with a
 * bomb or another thunderbolt the result is a cross centred on the second cell, finished by
 * completeSwapPlan.
 */
#include "match3/powerups/thunderbolt.h"

#include "match3/destroyer/destroy_plan.h"
#include "match3/field/game_cell.h"

namespace match3 {

using enum DestroyerType;

DestroyerType Thunderbolt::destroyerType() const {
    return thunderboltType() == ThunderboltType::HORIZONTAL ? THUNDERBOLT_H : THUNDERBOLT_V;
}

DestroyerType Thunderbolt::getDestroyerTypeAfterDestroy(DestroyerType type) const {
    // A horizontal thunderbolt hit along its row would clear that row again, so it clears the
    // column instead. Hits of other types leave it its own direction.
    if (type == THUNDERBOLT_H) return THUNDERBOLT_V;
    if (type == THUNDERBOLT_V) return THUNDERBOLT_H;
    return destroyerType();
}

// The line sets the direction, while the type says what the plan counts as. The two differ when,
// for example, a bomb hits a thunderbolt.
Ref<DestroyPlan> Thunderbolt::lineOf(DestroyerType line, DestroyerType type) {
    const ThunderboltType direction =
        line == THUNDERBOLT_H ? ThunderboltType::HORIZONTAL : ThunderboltType::VERTICAL;
    return DestroyPlan::getThunderbolt(type, line, *cell(), direction, this);
}

Ref<DestroyPlan> Thunderbolt::getDefaultDestroyPlan(DestroyerType type) {
    return lineOf(destroyerType(), type);
}

Ref<DestroyPlan> Thunderbolt::getDestroyPlan(DestroyerType type,
                                             GameCellOperationsVirtualStackList&) {
    return lineOf(getDestroyerTypeAfterDestroy(type), type);
}

Ref<DestroyPlan> Thunderbolt::getDestroyPlanOnSwap(GameCell& first, GameCell& second, bool) {
    Powerup* partner = partnerInSwap(first, second);
    // Without a plan, onSwapped dispatches nothing, and a match has to set the thunderbolt off.
    if (!partner) return nullptr;
    // A bomb hands its swap with a thunderbolt to this method, so handing it back would make the
    // two call each other endlessly.
    if (partner->type() == GameComponentType::BLENDER) {
        return partner->getDestroyPlanOnSwap(first, second);
    }
    // The cross belongs to the powerup that now stands on its centre, whichever of the two
    // answers.
    IDestroyer* target = cell() == &second ? this : partner;
    const bool withBomb = partner->type() == GameComponentType::BOMB;
    return completeSwapPlan(
        withBomb ? DestroyPlan::getTripleCross(BOMB_THUNDERBOLT, BOMB_THUNDERBOLT, second, target)
                 : DestroyPlan::getSingleCross(THUNDERBOLT_THUNDERBOLT, THUNDERBOLT_THUNDERBOLT,
                                               second, target),
        first, second);
}

std::optional<DestroyerType> Thunderbolt::getDestroyerTypeOnSwap(GameCell& first,
                                                                 GameCell& second) {
    const Powerup* partner = partnerInSwap(first, second);
    if (!partner) return destroyerType();
    if (partner->type() == GameComponentType::BLENDER) return BLENDER_THUNDERBOLT;
    // There is no fallback to the own type here: a pair without an interaction type gives no
    // value.
    return getDestroyerTypeForDestroyersInteraction(destroyerType(), partner->destroyerType());
}

}  // namespace match3
