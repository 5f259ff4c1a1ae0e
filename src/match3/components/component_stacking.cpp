/*
 * Finds the place for a new object in a cell's stack by trying the gaps from the top down. Each
 * gap is checked against the neighbours above and below, and the answer also tells whether the
 * cell's item must go or has to be added. If no gap above an object fits, the place below all of
 * them is tried last.
 */
#include "match3/components/component_stacking.h"

#include <optional>

#include "match3/field/game_cell.h"

namespace match3 {
namespace {

using Kind = const GameComponentSpecification*;

/// What becomes of the item when an object lies alone on the cell.
ComponentAddActionInfo onBareCell(const GameComponentSpecification& kind, bool hasItem) {
    const bool coversItem = kind.canHideObject(GameObjectType::ITEM);
    if (kind.isUnderGameItem) {
        // The item would lie on top, so it stays if it can hide the object. An object of this sort
        // doesn't ask for an item.
        return {0, hasItem && !kind.canBeHiddenByObject(GameObjectType::ITEM), false};
    }
    return {0, hasItem && !coversItem, !hasItem && !kind.canHideObject(GameObjectType::NONE)};
}

/// Whether one object may lie right on another one, with the cell's item between them if there is
/// any.
ComponentAddActionInfo canHideComponent(const GameComponentSpecification& upper,
                                        const GameComponentSpecification& lower, int index,
                                        bool hasItem) {
    const bool touching = upper.canHideComponent(lower.componentType);
    // Both lie on the same side of the item, so it isn't between them and their own rule decides.
    if (upper.isUnderGameItem || !lower.isUnderGameItem) {
        return touching ? ComponentAddActionInfo{index} : ComponentAddActionInfo{};
    }
    // The item lies between them here. It may stay if the upper object can cover it and it can
    // cover the lower one; without an item, the two have to bear touching each other.
    const bool aroundItem = upper.canHideObject(GameObjectType::ITEM) &&
                            lower.canBeHiddenByObject(GameObjectType::ITEM);
    if (!touching && !aroundItem) return {};
    return {index, hasItem && !aroundItem, !hasItem && !touching};
}

ComponentAddActionInfo canInsertComponent(const GameComponentSpecification& added, Kind above,
                                          Kind below, int index, bool hasItem) {
    // At least one neighbour must be given. With none above, this is the top of the stack.
    if (!above) return canHideComponent(added, *below, index, hasItem);
    const ComponentAddActionInfo under = canHideComponent(*above, added, index, hasItem);
    if (!below || !under.canAddComponent()) return under;
    const ComponentAddActionInfo over = canHideComponent(added, *below, index, hasItem);
    if (!over.canAddComponent()) return over;
    // The item has to suit both neighbours, so a demand from either one counts.
    return {index, under.removeGameItem || over.removeGameItem,
            under.addGameItem || over.addGameItem};
}

}  // namespace

ComponentAddActionInfo checkCanAddComponent(GameComponentType type, const GameCell& cell) {
    if (!cell.isGameCell()) return {};
    const GameComponentSpecification& added = specificationOf(type);
    const std::span<const Ref<GameComponent>> stack = cell.components();
    const bool hasItem = cell.hasItem();
    // Such an object needs a stack without other objects, and the item goes.
    if (added.isMonopolist) return {stack.empty() ? 0 : -1, hasItem, false};
    if (cell.containsMonopolist() || cell.contains(type)) return {};
    if (stack.empty()) {
        const bool fits =
            added.canHideObject(GameObjectType::ITEM) || added.canHideObject(GameObjectType::NONE);
        return fits ? onBareCell(added, hasItem) : ComponentAddActionInfo{};
    }
    Kind above = nullptr;
    for (size_t i = stack.size(); i > 0; --i) {
        const Kind below = &stack[i - 1]->specification();
        // Place i is right above the object i - 1. In a stack of three, 3 is the top and 2 lies
        // between the second and the third.
        const ComponentAddActionInfo info =
            canInsertComponent(added, above, below, static_cast<int>(i), hasItem);
        if (info.canAddComponent()) return info;
        above = below;
    }
    const bool fitsBelowAll =
        canInsertComponent(added, above, nullptr, 0, hasItem).canAddComponent();
    // At the bottom, the item's fate is decided as if the object were alone in the cell.
    return fitsBelowAll ? onBareCell(added, hasItem) : ComponentAddActionInfo{};
}

}  // namespace match3
