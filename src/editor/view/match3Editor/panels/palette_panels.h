#pragma once

#include "editor/view/match3Editor/fieldView/match3_editor_resource_manager.h"
#include "editor/view/match3Editor/panels/list_panel_item.h"

namespace view::match3Editor {

/// All that a click can put on a cell. It shows the groups that it is given; a second click on an
/// entry takes the choice back.
class GameObjectsPalettePanel final : public PicturePanel {
public:
    explicit GameObjectsPalettePanel(const Match3EditorResourceManager& pictures);

    /// Entries whose targets are groups: everything, cells, items, then each kind of board object.
    const std::vector<Value>& paletteFilterData() const { return filters_; }

private:
    void choose(int index) override { setSelectedIndex(index == selectedIndex() ? -1 : index); }

    std::vector<Value> filters_;
};

/// The pictures of all goals. The targets of its entries are `TaskId`s.
class TaskPalettePanel final : public PicturePanel {
public:
    explicit TaskPalettePanel(Ref<Match3EditorResourceManager> pictures)
        : pictures_(std::move(pictures)) {}
    void init() override;

private:
    const Ref<Match3EditorResourceManager> pictures_;
};

/// What lies on one cell, from the bottom. The topmost thing is selected at first.
class CellContentPanel final : public PicturePanel {
public:
    explicit CellContentPanel(Ref<Match3EditorResourceManager> pictures)
        : pictures_(std::move(pictures)) {}
    void init() override;

    /// Null hides the panel.
    void showContentForCell(const GameCell* cell);

private:
    const Ref<Match3EditorResourceManager> pictures_;
};

}  // namespace view::match3Editor
