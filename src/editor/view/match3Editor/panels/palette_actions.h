#pragma once

#include "editor/view/match3Editor/panels/list_panel_item.h"
#include "match3/field/game_cell.h"

namespace view::match3Editor {

/// Puts one kind of palette entry on cells. Which object may lie on which is the board's matter;
/// the actions add what depends on the place: edges, neighbours, lines of three.
class PaletteCellAction {
public:
    /// Whether it serves the entry, and that is allowed on the cell and would change it.
    virtual bool canApply(const ListPanelItem& entry, GameCell& cell) const = 0;
    virtual void apply(const ListPanelItem& entry, GameCell& cell) const = 0;

protected:
    ~PaletteCellAction() = default;
};

/// The first action that can put the entry on the cell; null when it doesn't belong there.
const PaletteCellAction* findPaletteAction(const ListPanelItem& entry, GameCell& cell);

}  // namespace view::match3Editor
