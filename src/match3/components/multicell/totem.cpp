/*
 * Tells whether a totem is uncovered, on the board or in planned stacks, and builds the plan that
 * destroys it over its whole area in one wave.
 */
#include "match3/components/multicell/totem.h"

#include "match3/creators/game_cell_operations_virtual_stack.h"
#include "match3/field/game_cell.h"

namespace match3 {

bool Totem::isClean(const GameCellOperationsVirtualStackList* stacks) const {
    for (const GameCell* each : componentUnitsCells()) {
        const GameCellOperationsVirtualStack* planned = stacks ? stacks->find(*each) : nullptr;
        const std::span<const Ref<GameComponent>> stack =
            planned ? planned->components() : each->components();
        // Going from the back of the stack, this looks at what comes after the totem and stops
        // there; what lies before it doesn't count.
        for (size_t i = stack.size(); i > 0 && stack[i - 1]->type() != type(); --i) {
            if (!stack[i - 1]->specification().canSwap) return false;
        }
    }
    return true;
}

Ref<DestroyPlan> Totem::getDefaultDestroyPlan(DestroyerType type) {
    Ref<DestroyPlan> plan = make<DestroyPlan>(type);
    DestroyWave& wave = plan->addWave();
    for (GameCell* each : componentUnitsCells()) {
        wave.nodes.emplace_back(*each, destroyerType(), Ref<IDestroyer>(this));
    }
    return plan;
}

}  // namespace match3
