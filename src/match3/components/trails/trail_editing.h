#pragma once

#include "match3/components/game_component.h"

namespace match3 {

// How the level editor lays trails: pieces of road, the ants, the frog and its finish, and the
// portals of the ants.

/// Whether a piece of a trail fits on the cell and to what lies there.
bool canAddTrailEntity(const GameCell& cell, std::string_view id);
/// Puts it on the cell, in place of another one of its kind. Only portals add up.
void addTrailEntity(GameCell& cell, Ref<GameComponent> component);

/// Whether an item portal or an exit can open on the cell: not where an ants' road leads out of it.
bool canAddGameComponent(const GameCell& cell, std::string_view id);

}  // namespace match3
