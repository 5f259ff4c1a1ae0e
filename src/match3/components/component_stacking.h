#pragma once

#include "match3/components/game_component_type.h"

namespace match3 {

class GameCell;

/// Where the level editor may put a new object into a cell's stack, and what that means for the
/// cell's item.
struct ComponentAddActionInfo {
    /// Its place from the bottom; -1 when there is none for it.
    int componentAddIndex = -1;
    /// The item can't stay with the new object.
    bool removeGameItem = false;
    /// The new object needs an item in the cell.
    bool addGameItem = false;

    bool canAddComponent() const { return componentAddIndex >= 0; }
};

/// The highest place for an object of that kind. In a running level, plans decide by what a hit or
/// a creation meets instead.
ComponentAddActionInfo checkCanAddComponent(GameComponentType type, const GameCell& cell);

}  // namespace match3
