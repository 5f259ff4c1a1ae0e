#pragma once

#include "editor/notify/editor/editor_signals.h"
#include "editor/view/match3Editor/core/undo_redo.h"
#include "match3/field/game_field.h"

namespace view::match3Editor {

/// Which level is open, and its history. The cells are changed on the board, everything else in the
/// level's document; the two meet whenever its text is needed. Also tells of "currentLevel".
class EditorState final : public AbstractUndoRedoSupported {
public:
    EditorState(Inject in, Ref<GameField> board)
        : levelChanged_(in), redraw_(in), beforeChange_(in), board_(std::move(board)) {}
    void init() override;

    /// Null while none is open.
    const Ref<EditorLevelInfo>& currentLevel() const { return level_; }
    /// Forgets the history.
    void setCurrentLevel(Ref<EditorLevelInfo> level);
    /// Writes the board into the level's document.
    void updateCurrentLevelInfo();

    /// The file holds the level as it is now, or it doesn't after all.
    void onSave() { setModified(false); }
    void onSaveFailed() { setModified(true); }

    const PropertyTable* properties() const override;

private:
    std::string getObjectStateToSave() override { return level_->getLevelXMLString(); }
    void setObjectState(const std::string& state) override;
    void preSaveUndoRedoOperationUpdate() override { updateCurrentLevelInfo(); }
    void preUndoRedoOperationUpdate() override { updateCurrentLevelInfo(); }
    void onUndoRedo() override;

    Ref<notify::NtfCurrentLevelChanged> levelChanged_;
    Ref<notify::NtfRedrawRequest> redraw_;
    Ref<notify::NtfSaveCurrentLevelStateRequest> beforeChange_;
    Ref<GameField> board_;
    Ref<EditorLevelInfo> level_;
};

using IEditorState = EditorState;

}  // namespace view::match3Editor
