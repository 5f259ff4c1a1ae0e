/*
 * Turns a double tap or a swap into a plan of circular blasts. A double tap dispatches its plan at
 * once, whereas a swap returns one to the caller after completeSwapPlan has added the match and
 * the swap marks. Swapped with a thunderbolt or blender, the bomb leaves the plan to that partner.
 */
#include "match3/powerups/bomb.h"

#include "match3/destroyer/destroy_plan.h"
#include "match3/field/game_cell.h"
#include "match3/level/level_scope.h"

namespace match3 {

bool Bomb::goesOffInExchangeFor(const GameCell& other) const {
    return other.isEmpty() || other.hasFreeItem();
}

bool Bomb::onDoubleTouch() {
    selectionChanged_.dispatch(false);
    const Ref<DestroyPlan> plan = DestroyPlan::createProgressiveDestroyPlan(
        DestroyerType::DOUBL_CLICK, getDefaultDestroyPlan(DestroyerType::DOUBL_CLICK), {this});
    scope()->signal<NtfDestroyPlanCreated>().dispatch(plan.get());
    activated(GameComponentActivatorType::DOUBLE_CLICK);
    return true;
}

Ref<DestroyPlan> Bomb::getDefaultDestroyPlan(DestroyerType type) {
    // The size passed on is one above the level, so a bomb of level 1 asks for 2.
    return DestroyPlan::getCircle(type, DestroyerType::BOMB, *cell(), level() + 1, this);
}

Ref<DestroyPlan> Bomb::getDestroyPlanOnSwap(GameCell& first, GameCell& second, bool) {
    Powerup* partner = partnerInSwap(first, second);
    if (partner && partner->type() != GameComponentType::BOMB) {
        return partner->getDestroyPlanOnSwap(first, second);
    }
    Ref<DestroyPlan> shape = getDefaultDestroyPlan(DestroyerType::BOMB);
    if (partner) {
        Ref<DestroyPlan> other = partner->getDefaultDestroyPlan(DestroyerType::BOMB);
        // The blast of the bomb on the first cell goes first into the merge, so the order is the
        // same whichever bomb answers.
        if (cell() != &first) std::swap(shape, other);
        shape = DestroyPlan::mergePlans({std::move(shape), std::move(other)}, DestroyerType::BOMB,
                                        false);
    }
    return completeSwapPlan(std::move(shape), first, second);
}

std::optional<DestroyerType> Bomb::getDestroyerTypeOnSwap(GameCell& first, GameCell& second) {
    const Powerup* partner = partnerInSwap(first, second);
    if (!partner) return destroyerType();
    // A pair without an interaction type of its own counts as a plain bomb.
    return getDestroyerTypeForDestroyersInteraction(destroyerType(), partner->destroyerType())
        .value_or(destroyerType());
}

}  // namespace match3
