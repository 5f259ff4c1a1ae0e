/*
 * Takes the item or an object off a cell, and tells beforehand whether what stays can lie
 * together. A cell's stack runs upward from index 0: the item lies on top of the objects marked
 * `isUnderGameItem`, and the others cover it. Deleting an object goes through each cell that it
 * occupies, takes along what it hides, and then settles whether the cell needs an item. Deletion
 * doesn't repeat the check, so a caller has to ask `canDeleteFromCell` first.
 */
#include "editor/view/match3Editor/panels/cell_editing.h"

#include <algorithm>

#include "match3/components/multicell/multicell_game_component.h"

namespace view::match3Editor {
namespace {

/// The rules of the object at that place of the stack, or null.
const GameComponentSpecification* kindAt(const GameCell& cell, int index) {
    // Callers pass `index - 1` and `index + 1` freely: past either end of the stack they get null,
    // meaning no neighbour.
    if (index < 0 || index >= std::ssize(cell.components())) return nullptr;
    return &cell.components()[static_cast<size_t>(index)]->specification();
}

/// What lies between the floor and the cover of a cell.
GameObjectType fillingOf(const GameCell& cell) {
    return cell.hasItem() ? GameObjectType::ITEM : GameObjectType::NONE;
}

bool canEncloseItem(const GameComponentSpecification& cover,
                    const GameComponentSpecification& floor) {
    return cover.canHideObject(GameObjectType::ITEM) &&
           floor.canBeHiddenByObject(GameObjectType::ITEM);
}

// Walks down from the top to the highest object under the item. In a stack of floor, floor, cover
// the index stops at 1, so the cover at 2 has to be able to lie right on that floor. Without a
// floor the index ends at -1 and the cover is object 0.
bool canDeleteItem(const GameCell& cell) {
    int index = static_cast<int>(cell.components().size()) - 1;
    while (index >= 0 && !kindAt(cell, index)->isUnderGameItem) --index;
    const auto *floor = kindAt(cell, index), *cover = kindAt(cell, index + 1);
    if (!cover) return true;
    return floor ? cover->canHideComponent(floor->componentType)
                 : cover->canHideObject(GameObjectType::NONE);
}

bool canDeleteObject(const GameCell& cell, const GameComponent& object) {
    using enum GameComponentType;
    if (object.type() == ANT) {
        return !cell.hasItem() && std::ranges::all_of(cell.components(), [](const auto& each) {
            return each->specification().isUnderGameItem;
        });
    }
    // The road can't go from under an ant or its portal.
    if (object.type() == ANT_ROAD_PART) return !cell.contains(ANT) && !cell.contains(ANT_PORTAL);

    const int index = stackIndexOf(object);
    const auto *above = kindAt(cell, index + 1), *below = kindAt(cell, index - 1);
    // The neighbours close up. Either the upper one can lie directly on the lower one, or the gap
    // is the item's place and both accept an item there; `removeObject` then supplies it if it's
    // lacking.
    if (above && below) {
        return above->canHideComponent(below->componentType) ||
               (!above->isUnderGameItem && below->isUnderGameItem &&
                canEncloseItem(*above, *below));
    }
    if (above) return above->isUnderGameItem || above->canHideObject(fillingOf(cell));
    return !below || !below->isUnderGameItem || below->canBeHiddenByObject(fillingOf(cell));
}

/// Whether the cell must have an item, or none, once two objects have become neighbours.
bool needsItem(const GameComponentSpecification* above, const GameComponentSpecification* below,
               bool hasItem) {
    // Here the item's place isn't between these two, so the cell keeps what it has.
    if ((above && above->isUnderGameItem) || (below && !below->isUnderGameItem)) return hasItem;
    if (above && below) {
        return hasItem ? canEncloseItem(*above, *below)
                       : !above->canHideComponent(below->componentType);
    }
    if (above) {
        return hasItem ? above->canHideObject(GameObjectType::ITEM)
                       : !above->canHideObject(GameObjectType::NONE);
    }
    // With nothing left in the stack the answer is true: a cell that loses its last object gets an
    // item.
    return !below || below->canBeHiddenByObject(GameObjectType::ITEM);
}

void removeObject(GameComponent& object) {
    GameCell& cell = *object.cell();
    if (GameComponent* hidden = hiddenBy(object)) cell.removeComponent(*hidden);
    // Taken only now, because the hidden object lay below and its removal shifts the rest down.
    // With the bomb at 1 and the grass at 2, the grass is now at 1, and the new neighbours will be
    // at 1 and 0.
    const int index = stackIndexOf(object);
    cell.removeComponent(object);
    const bool needed = needsItem(kindAt(cell, index), kindAt(cell, index - 1), cell.hasItem());
    if (needed == cell.hasItem()) return;
    cell.setItemType(needed ? GameItemType::SOME : GameItemType::NONE);
}

}  // namespace

// Compares addresses, not ids. The object must lie in a cell.
int stackIndexOf(const GameComponent& object) {
    const std::span<const Ref<GameComponent>> stack = object.cell()->components();
    return static_cast<int>(std::ranges::find(stack, &object, &Ref<GameComponent>::get) -
                            stack.begin());
}

// Relies on the order that the palette keeps: the hidden object is directly below its grass, so
// such a grass is never at index 0.
GameComponent* hiddenBy(const GameComponent& object) {
    if (!hiddenComponentOf(object.params())) return nullptr;
    return object.cell()->components()[static_cast<size_t>(stackIndexOf(object) - 1)].get();
}

bool isHidden(const GameComponent& object) {
    return std::ranges::any_of(object.cell()->components(),
                               [&](const auto& each) { return hiddenBy(*each) == &object; });
}

std::vector<Ref<GameComponent>> unitsOf(GameComponent& object) {
    const MulticellGameComponent* large = object.asMulticell();
    if (!large) return {Ref(&object)};
    // Collected before anything is removed, as each unit is looked up in its cell; the references
    // also keep the units alive during the removal.
    std::vector<Ref<GameComponent>> units;
    for (const GameCell* each : large->componentUnitsCells()) {
        if (GameComponent* unit = each->getComponentByComponentType(object.type())) {
            units.emplace_back(unit);
        }
    }
    return units;
}

bool canDeleteFromCell(const GameCell& cell, const ListPanelItem& entry) {
    const auto* object = entry.target<Ref<GameComponent>>();
    return object ? canDeleteObject(cell, **object) : canDeleteItem(cell);
}

void deleteFromCell(GameCell& cell, const ListPanelItem& entry) {
    const auto* object = entry.target<Ref<GameComponent>>();
    if (!object) return cell.setItemType(GameItemType::EMPTY);
    for (const Ref<GameComponent>& each : unitsOf(**object)) removeObject(*each);
}

}  // namespace view::match3Editor
