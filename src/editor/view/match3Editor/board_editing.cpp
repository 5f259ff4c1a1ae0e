#include "editor/view/match3Editor/board_editing.h"

#include "editor/view/match3Editor/panels/cell_editing.h"
#include "editor/view/match3Editor/panels/palette_actions.h"
#include "match3/components/portal/portal.h"

namespace view::match3Editor {
namespace {

void setUpFilter(PickerList& picker, const std::string& caption, std::vector<Value> filters) {
    picker.setPrompt(caption);
    picker.setOnlyPrompt(true);
    const auto rows = make<VerticalLayout>();
    rows->setPadding(8);
    picker.list().setLayout(rows);
    picker.list().setMinWidth(780);
    picker.list().setMinHeight(620);
    picker.setItems(make<ArrayList>(std::move(filters)));
}

}  // namespace

BoardEditing::BoardEditing(Inject in, ui::match3_editor_gui& clip, Ref<GameField> gameField)
    : injector_(in.injector()), clip_(clip), beforeChange_(in), gameField_(std::move(gameField)) {}

void BoardEditing::init() {
    gameFieldView_ = injector_.create<EditorGameFieldView>(gameField_);
    clip_.game_editor_container()->addChild(gameFieldView_);

    const auto pictures = injector_.get<IMatch3EditorResourceManager>();
    palette_ = make<GameObjectsPalettePanel>(*pictures);
    clip_.palette_panel()->addChild(palette_);
    initPaletteMultipleFilter();
    initPaletteFilter();

    cellContentPanel_ = make<CellContentPanel>(pictures);
    clip_.cell_content_panel()->addChild(cellContentPanel_);
    cellContentPanel_->on(DisplayEvent::Type::Change, this, [this] { showSelectedEntry(); });
    clip_.delete_from_cell_button()->clicked.add(this, [this] { deleteSelectedEntry(); });
    clip_.component_stage_count()->enterPressedSignal.add(
        this, [this] { onComponentStageCountFocusOut(); });
    setSelectedCell(nullptr);

    injector_.get<NtfGameCellTouched>()->add(this,
                                             [this](GameCell* cell) { onCellTouched(*cell); });
    injector_.get<notify::NtfRedrawRequest>()->add(this, [this](bool clear) { redraw(clear); });
    injector_.get<notify::NtfPortalIdInputTextFocusOut>()->add(
        this, [this](GameCell* cell) { onPortalIdInputTextFocusOut(*cell); });
}

void BoardEditing::load(const LevelAsset& level) {
    setSelectedCell(nullptr);
    gameFieldView_->release();
    gameField_->release();
    gameField_->generateCells(level);
    redraw(true);
}

// ---- The palette. Choosing in one filter clears the other.

void BoardEditing::initPaletteFilter() {
    PickerList& one = *clip_.palett_filter_picker_list();
    setUpFilter(one, "F", palette_->paletteFilterData());
    one.on(DisplayEvent::Type::Change, this, [this, &one] {
        if (one.selectedIndex() < 0) return;
        showGroupsOf({one.selectedItem()});
        clip_.palett_multiple_filter_picker_list()->list().setSelection({});
    });
    one.setSelectedIndex(0);
}

void BoardEditing::initPaletteMultipleFilter() {
    PickerList& several = *clip_.palett_multiple_filter_picker_list();
    const std::vector<Value>& filters = palette_->paletteFilterData();
    setUpFilter(several, "MF", {filters.begin() + 1, filters.end()});
    several.list().setSeveral(true);
    several.setDrawer(true);
    several.on(DisplayEvent::Type::Close, this, [this, &several] {
        PickerList& one = *clip_.palett_filter_picker_list();
        const std::vector<Value> chosen = several.list().selectedItems();
        if (!chosen.empty()) one.setSelectedIndex(-1);
        if (one.selectedIndex() < 0) showGroupsOf(chosen);
    });
}

void BoardEditing::showGroupsOf(const std::vector<Value>& filters) {
    PaletteGroups shown;
    for (const Value& each : filters) {
        const PaletteGroups& groups = *each.object<ListPanelItem>()->target<PaletteGroups>();
        shown.insert(shown.end(), groups.begin(), groups.end());
    }
    palette_->setGroups(std::move(shown));
}

// ---- The board.

void BoardEditing::onCellTouched(GameCell& cell) {
    if (const ListPanelItem* entry = palette_->selectedEntry()) {
        setSelectedCell(nullptr);
        if (const PaletteCellAction* action = findPaletteAction(*entry, cell)) {
            beforeChange_->call();
            action->apply(*entry, cell);
            gameFieldView_->redraw();
        }
    }
    setSelectedCell(&cell == selectedCell_ ? nullptr : &cell);
}

void BoardEditing::setSelectedCell(GameCell* cell) {
    if (selectedCell_) gameFieldView_->editorCellView(*selectedCell_).setSelected(false);
    selectedCell_ = cell;
    if (cell) gameFieldView_->editorCellView(*cell).setSelected(true);
    cellContentPanel_->showContentForCell(cell);
    clip_.cell_content_container()->setVisible(cell != nullptr);
    showSelectedEntry();
}

void BoardEditing::redraw(bool clearSelection) {
    gameFieldView_->redraw();
    setSelectedCell(clearSelection ? nullptr : selectedCell_);
}

void BoardEditing::onPortalIdInputTextFocusOut(GameCell& cell) {
    for (const Ref<GameComponent>& each : cell.components()) {
        Portal* portal = each->asPortal();
        if (!portal) continue;
        auto& input = gameFieldView_->editorCellView(cell).getPortalIdTextInput(portal->id());
        const int id = Value(input.text()).toInt();
        if (id == portal->portalID()) continue;
        beforeChange_->call();
        portal->setPortalID(id);
        input.defaultValue = id;
    }
}

// ---- What lies on the selected cell.

GameComponent* BoardEditing::selectedObject() const {
    const ListPanelItem* entry = cellContentPanel_->selectedEntry();
    const auto* object = entry ? entry->target<Ref<GameComponent>>() : nullptr;
    return object ? object->get() : nullptr;
}

void BoardEditing::showSelectedEntry() {
    const ListPanelItem* entry = cellContentPanel_->selectedEntry();
    clip_.delete_from_cell_button()->setEnabled(selectedCell_ && entry &&
                                                canDeleteFromCell(*selectedCell_, *entry));
    const GameComponent* object = selectedObject();
    const bool staged = object && object->specification().hasDestroyStagesCount;
    clip_.component_stage_count_group()->setVisible(staged);
    InputField& count = *clip_.component_stage_count();
    count.setEditable(staged && object->specification().isDestroyStagesCountVarious);
    count.setText(staged ? std::to_string(object->destroyStagesCount()) : "");
}

void BoardEditing::deleteSelectedEntry() {
    beforeChange_->call();
    deleteFromCell(*selectedCell_, *cellContentPanel_->selectedEntry());
    redraw(false);
}

void BoardEditing::onComponentStageCountFocusOut() {
    GameComponent* object = selectedObject();
    if (!object || !object->specification().isDestroyStagesCountVarious) return;
    const int count = Value(clip_.component_stage_count()->text()).toInt();
    if (count < 1) {
        showSelectedEntry();
        injector_.get<notify::NtfRequestWarningMessage>()->call(
            {"Число стадий уничтожения компонента должно быть положительным"});
    } else if (count != object->destroyStagesCount()) {
        beforeChange_->call();
        for (const Ref<GameComponent>& each : unitsOf(*object)) each->setDestroyStagesCount(count);
    }
}

}  // namespace view::match3Editor
