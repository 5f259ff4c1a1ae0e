#pragma once

#include <functional>

#include "editor/view/match3Editor/board_editing.h"
#include "editor/view/match3Editor/helpers/editor_state.h"
#include "editor/view/match3Editor/match3_editor_view.h"
#include "platform/core/context.h"

namespace view::match3Editor {

/// Runs the editor's screen: turns its buttons into requests for files and windows, keeps them in
/// step with the level that is open, and sees to it that no change is lost unasked. It touches no
/// file itself, and leaves the cells to `BoardEditing`.
class Match3EditorMediator final : public Mediator {
public:
    explicit Match3EditorMediator(Inject in);
    void init() override;

protected:
    void onDestroy() override;

private:
    using Operation = notify::LevelFileOperationType;

    void bindButtons();
    void showState();
    void onCurrentLevelChanged(EditorLevelInfo* level);
    void onLevelRead(EditorLevelInfo& level);

    /// Tells whether the file holds the level now.
    bool save();
    /// Asks first what shall become of changes that aren't saved.
    void afterSaving(std::function<void()> next);
    void onLevelFileOperationRequest(Operation operation);
    void onQuitAsked(bool& prevented);
    /// Has the generator patterns loaded first, unless they are.
    void withPatterns(std::function<void()> next);
    void editPatterns();
    void startBot();

    Injector& injector_;
    Ref<Match3EditorView> view_;
    Ref<notify::NtfLevelFileOperationRequest> fileRequest_;
    Ref<notify::NtfRequestWarningMessage> warn_;

    const Ref<GameField> gameField_ = make<GameField>();
    Ref<EditorState> editorState_;
    Ref<BoardEditing> board_;
    /// The question whether to save, while it stands.
    Slot question_;
    /// The designer has said that the program may end, whatever became of the level.
    bool mayQuit_ = false;
};

}  // namespace view::match3Editor
