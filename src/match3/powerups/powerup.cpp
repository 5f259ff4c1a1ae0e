/*
 * Runs the swap behaviour that the powerups have in common. activatingOnSwapWith decides whether a
 * swap sets one off; onSwapped then asks the subclass for a plan and dispatches it. A subclass can
 * build the shape of its blast and pass it through completeSwapPlan, which merges in the match,
 * makes the plan progressive and marks the swapped cells.
 */
#include "match3/powerups/powerup.h"

#include "match3/destroyer/destroy_plan.h"
#include "match3/field/game_cell.h"
#include "match3/fitter/fitter.h"
#include "match3/level/level_scope.h"

namespace match3 {
namespace {

Powerup* powerupOn(const GameCell& cell) {
    constexpr GameComponentTypes powerups = {
        GameComponentType::BOMB, GameComponentType::THUNDERBOLT, GameComponentType::BLENDER};
    GameComponent* top = cell.getTopComponent();
    // The cast relies on components of these three types deriving from Powerup, and a type added
    // to the list must do so too.
    return top && powerups.has(top->type()) ? static_cast<Powerup*>(top) : nullptr;
}

}  // namespace

bool Powerup::activatingOnSwapWith(const GameCell& other) const {
    // A powerup that is covered by another component doesn't react to swaps.
    if (!cell()->isTopComponent(*this)) return false;
    const GameComponent* top = other.getTopComponent();
    return goesOffInExchangeFor(other) ||
           (top && specification().canActivateOnSwapWithComponent(top->type()));
}

bool Powerup::onSwapped(GameCell& first, GameCell& second) {
    if (const Ref<DestroyPlan> plan = getDestroyPlanOnSwap(first, second)) {
        scope()->signal<NtfDestroyPlanCreated>().dispatch(plan.get());
    }
    return true;
}

Powerup* Powerup::partnerInSwap(GameCell& first, GameCell& second) const {
    // This is asked after the swap, so cell() is where the powerup stands now.
    return powerupOn(cell() == &first ? second : first);
}

Ref<DestroyPlan> Powerup::completeSwapPlan(Ref<DestroyPlan> shape, GameCell& first,
                                           GameCell& second) {
    // Read before the merge, because shape is moved from there.
    const DestroyerType type = shape->destroyerType;
    if (Ref<DestroyPlan> match = scope()->fitter().getDestroyPlanOnSwap(first, second, false)) {
        // The wave itself stays, though empty, so the later waves of the match keep their places
        // in the merge.
        match->waves.front().nodes.clear();
        shape = DestroyPlan::mergePlans({std::move(shape), std::move(match)}, type, false);
    }
    // Powerups on the two cells have their blast in the shape already, so they are listed as
    // activated and a hit doesn't set them off again.
    std::vector<IDestroyer*> activated;
    for (const GameCell* each : {&first, &second}) {
        if (Powerup* powerup = powerupOn(*each)) activated.push_back(powerup);
    }
    Ref<DestroyPlan> plan =
        DestroyPlan::createProgressiveDestroyPlan(type, std::move(shape), std::move(activated));
    markSwap(*plan, first, second);
    return plan;
}

void Powerup::markSwap(DestroyPlan& plan, GameCell& first, GameCell& second) {
    plan.cellsSwaped = true;
    plan.swapedBaseCell = &second;
    plan.swapedWithCell = &first;
    // At most the first two waves are marked, fewer if the plan is shorter. A node on the second
    // cell gets both flags, one on the first cell swapedCell alone, and other nodes neither.
    for (size_t i = 0; i < std::min<size_t>(plan.waves.size(), 2); ++i) {
        for (DestroyNode& node : plan.waves[i].nodes) {
            node.swapedBase = node.cell == &second;
            node.swapedCell = node.swapedBase || node.cell == &first;
        }
    }
}

}  // namespace match3
