/*
 * Keeps the board and the open level's document in step for undo and redo. Board cells go into the
 * document before its text is saved; a restored text takes the way back.
 */
#include "editor/view/match3Editor/helpers/editor_state.h"

#include "match3/assets/xml/games/level_elements.h"

namespace view::match3Editor {

void EditorState::init() {
    beforeChange_->add(this, [this] { saveUndo(); });
}

void EditorState::setCurrentLevel(Ref<EditorLevelInfo> level) {
    level_ = std::move(level);
    // The old history holds texts of another level, which mustn't be restored into this one.
    clearUndoRedo();
    notify("currentLevel", level_);
    levelChanged_->call(level_.get());
}

const PropertyTable* EditorState::properties() const {
    static const PropertyTable table = PropertyTable(AbstractUndoRedoSupported::properties())
                                           .add<&EditorState::currentLevel>("currentLevel");
    return &table;
}

void EditorState::updateCurrentLevelInfo() {
    level_->setInnerLevelXML(*getXMLData(*board_));
}

void EditorState::setObjectState(const std::string& state) {
    // The document comes first, because the cells are read from it.
    level_->loadFromString(state);
    board_->updateCellsFromLevelAsset(level_->getLevelAssetFromXML()->cells);
}

void EditorState::onUndoRedo() {
    redraw_->call(false);
    AbstractUndoRedoSupported::onUndoRedo();
}

}  // namespace view::match3Editor
