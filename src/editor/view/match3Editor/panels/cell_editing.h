#pragma once

#include "editor/view/match3Editor/panels/list_panel_item.h"
#include "match3/field/game_cell.h"

namespace view::match3Editor {

// ---- An object on the editor's board.

/// From the bottom of its cell's stack.
int stackIndexOf(const GameComponent& object);
/// The bomb or the blender under the grass; null for all other objects.
GameComponent* hiddenBy(const GameComponent& object);
/// Whether the object is a bomb or a blender under the grass. It comes and goes with its grass
/// only.
bool isHidden(const GameComponent& object);
/// The object in each cell that it covers: most have only themselves.
std::vector<Ref<GameComponent>> unitsOf(GameComponent& object);

// ---- Taking things off a cell. The entry is the cell's item or one of its objects.

/// Whether what stays can lie together.
bool canDeleteFromCell(const GameCell& cell, const ListPanelItem& entry);
/// The cell gets an item where what stays needs one, and loses one that can't stay.
void deleteFromCell(GameCell& cell, const ListPanelItem& entry);

}  // namespace view::match3Editor
