/*
 * Wakes ladybugs one by one and makes the hit on the last sleeper take all of them away. Ladybug
 * works out its level after a hit and asks the manager whether the others are awake, counting
 * earlier hits of the same plan. The manager is also the shared destroyer, whose plan has a node
 * for each registered ladybug.
 */
#include "match3/components/barriers/ladybug.h"

#include <algorithm>

#include "match3/creators/game_cell_operations_virtual_stack.h"
#include "match3/field/game_cell.h"
#include "match3/level/level_scope.h"

namespace match3 {

void Ladybug::init() {
    if (!scope()) return;
    manager_ = &scope()->get<LadybugsManager>();
    manager_->register_(*this);
}

void Ladybug::release() {
    if (manager_) manager_->unregister(*this);
    GameComponent::release();
}

IDestroyer* Ladybug::asDestroyer() {
    return manager_;
}

int Ladybug::getLevelAfterDestroy(int, const DestroyNode& node,
                                  const GameCellOperationsVirtualStackList* stacks) const {
    // A second hit in the same plan asks again, because the others may be awake by then.
    const int after = GameComponent::getLevelAfterDestroy(level(), node, stacks);
    // Waking normally ends in a negative level. The last sleeper gets 0 instead. Without a manager
    // or stacks the others cannot be checked, and the negative level stands.
    const bool wakes = after < 0 && !activated();
    return wakes && manager_ && stacks && manager_->areOthersActivated(*this, *stacks) ? 0 : after;
}

bool LadybugsManager::areOthersActivated(const Ladybug& ladybug,
                                         const GameCellOperationsVirtualStackList& stacks) const {
    // A sleeper whose cell has no stack in this plan counts as asleep. A lone ladybug has no
    // others to wait for, so the answer is true.
    return std::all_of(ladybugs_.begin(), ladybugs_.end(), [&](const Ref<Ladybug>& each) {
        if (each == &ladybug || each->activated()) return true;
        const GameCellOperationsVirtualStack* stack = stacks.find(*each->cell());
        return stack && stack->getCurrentTopComponent() == each.get() &&
               stack->currentTopComponentLevel() < 0;
    });
}

Ref<DestroyPlan> LadybugsManager::getDestroyPlan(DestroyerType type,
                                                 GameCellOperationsVirtualStackList&) {
    Ref<DestroyPlan> plan = make<DestroyPlan>(type);
    // Ladybugs that the others take along set off nothing more.
    if (type == destroyerType()) return plan;
    DestroyWave& wave = plan->addWave();
    for (const Ref<Ladybug>& each : ladybugs_)
        wave.nodes.emplace_back(*each->cell(), destroyerType());
    return plan;
}

}  // namespace match3
