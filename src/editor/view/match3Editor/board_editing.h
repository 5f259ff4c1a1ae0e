#pragma once

#include "editor/view/match3Editor/fieldView/editor_game_field_view.h"
#include "editor/view/match3Editor/panels/palette_panels.h"
#include "ui/match3_editor_gui.h"

namespace view::match3Editor {

/// The part of the editor's screen that changes cells: the board, the palette with its two filters,
/// and the panel of the selected cell. It announces each change before it makes it.
class BoardEditing final : public virtual Object {
public:
    BoardEditing(Inject in, ui::match3_editor_gui& clip, Ref<GameField> gameField);
    void init() override;

    /// Shows another level.
    void load(const LevelAsset& level);

protected:
    void onDestroy() override {
        if (gameFieldView_) gameFieldView_->release();
    }

private:
    void initPaletteFilter();
    void initPaletteMultipleFilter();
    void showGroupsOf(const std::vector<Value>& filters);

    void onCellTouched(GameCell& cell);
    void setSelectedCell(GameCell* cell);
    void redraw(bool clearSelection);

    /// The object that is selected in the cell's panel; null for an item.
    GameComponent* selectedObject() const;
    void showSelectedEntry();
    void deleteSelectedEntry();
    void onComponentStageCountFocusOut();
    void onPortalIdInputTextFocusOut(GameCell& cell);

    Injector& injector_;
    ui::match3_editor_gui& clip_;
    Ref<notify::NtfSaveCurrentLevelStateRequest> beforeChange_;
    Ref<GameField> gameField_;
    Ref<EditorGameFieldView> gameFieldView_;
    Ref<GameObjectsPalettePanel> palette_;
    Ref<CellContentPanel> cellContentPanel_;
    /// Cells stay the same objects for as long as their level is open.
    GameCell* selectedCell_ = nullptr;
};

}  // namespace view::match3Editor
