/*
 * Ties the editor's screen to the state of the open level and to signals for files and windows.
 * Buttons that leave the level first pass through the question about unsaved changes, and the
 * requested step runs as a continuation once that is settled. Results come back as signals, so
 * listeners are added before the request they wait for is sent. Setup therefore creates the state
 * and board, connects everything and asks for the previous patterns and last level at the end.
 */
#include "editor/view/match3Editor/match3_editor_mediator.h"

#include "editor/notify/editor/generatorPatterns/generator_patterns_signals.h"
#include "platform/display/stage.h"
#include "platform/system/quit_question.h"
#include "services/config/client_version.h"

namespace view::match3Editor {

using namespace notify;

Match3EditorMediator::Match3EditorMediator(Inject in)
    : injector_(in.injector()), view_(in), fileRequest_(in), warn_(in) {}

void Match3EditorMediator::init() {
    editorState_ = injector_.create<EditorState>(gameField_);
    // Code that asks the injector for the editor state gets this same object until onDestroy()
    // removes the mapping.
    injector_.map<IEditorState>().toOwned(editorState_);
    // The board works on the same game field as the editor state, which is how edits on one side
    // reach the other.
    board_ = injector_.create<BoardEditing>(view_->clip(), gameField_);

    bindButtons();
    editorState_->propertyChangedSignal().add(this, [this] { showState(); });
    injector_.get<NtfCurrentLevelChanged>()->add(
        this, [this](EditorLevelInfo* level) { onCurrentLevelChanged(level); });
    injector_.get<NtfLevelAssetLoadComplete>()->add(
        this, [this](EditorLevelInfo& level) { onLevelRead(level); });
    quitAsked().add(this, [this](bool& prevented) { onQuitAsked(prevented); });
    showState();

    // These requests may be answered at once, so they have to follow the listeners above.
    injector_.get<NtfGeneratorPatternsFileOperationRequest>()->call(
        GeneratorPatternsFileOperationType::LOAD_PREVIOUS);
    fileRequest_->call(Operation::OPEN_LAST);
}

void Match3EditorMediator::onDestroy() {
    view_->clip().unbind(this);
    // The checks cover a mediator that is destroyed before init() has created these.
    if (board_) board_->destroy();
    if (editorState_) injector_.unmap<IEditorState>();
}

void Match3EditorMediator::bindButtons() {
    ui::match3_editor_gui& clip = view_->clip();
    const bool developer = injector_.get<config::IClientVersion>()->developerMode;
    clip.bot_button()->setVisible(developer);
    clip.generator_button()->setVisible(developer);
    clip.generator_patterns_button()->setVisible(developer);

    // The operations bound with this replace the open level, so they go through the question about
    // unsaved changes.
    const auto leaveBy = [this](Operation operation) {
        return [this, operation] { onLevelFileOperationRequest(operation); };
    };
    // The level is looked up at the click, not when the buttons are bound, and it is dereferenced:
    // a level must be open by then.
    const auto openBy = [this](const auto& request) {
        return [this, request] { request->call(*editorState_->currentLevel()); };
    };
    clip.bind(this,
              {{"create_button_clicked", leaveBy(Operation::CREATE)},
               {"clone_button_clicked", leaveBy(Operation::CLONE)},
               {"open_button_clicked", leaveBy(Operation::OPEN)},
               {"next_level_button_clicked", leaveBy(Operation::OPEN_NEXT)},
               {"previous_level_button_clicked", leaveBy(Operation::OPEN_PREVIOUS)},
               {"save_button_clicked", [this] { save(); }},
               {"undo_button_clicked", [this] { editorState_->undo(); }},
               {"redo_button_clicked", [this] { editorState_->redo(); }},
               {"settings_button_clicked", openBy(injector_.get<NtfRequestLevelInfoWindow>())},
               {"tasks_button_clicked", openBy(injector_.get<NtfRequestTasksWindow>())},
               {"generator_button_clicked",
                [this, choosePatterns = openBy(injector_.get<NtfRequestGeneratorWindow>())] {
                    withPatterns(choosePatterns);
                }},
               {"generator_patterns_button_clicked",
                [this] { withPatterns([this] { editPatterns(); }); }},
               {"bot_button_clicked", [this] { withPatterns([this] { startBot(); }); }}});
}

// ---- The level that is open.

void Match3EditorMediator::showState() {
    ui::match3_editor_gui& clip = view_->clip();
    const EditorLevelInfo* level = editorState_->currentLevel().get();
    const bool open = level != nullptr, modified = editorState_->modified();
    // While its file is read, the board is still that of the level before.
    const bool read = open && !level->isNew();

    clip.no_level()->setVisible(!open);
    clip.palette_panel_container()->setVisible(open);
    clip.level_group()->setVisible(open);
    clip.level_group()->setTouchable(read);
    clip.level_name()->setText(open ? (modified ? "*" : "") + level->levelId()->id() : "");
    clip.clone_button()->setEnabled(read);
    clip.next_level_button()->setEnabled(open);
    clip.previous_level_button()->setEnabled(open);
    clip.save_button()->setEnabled(modified);
    clip.undo_button()->setEnabled(editorState_->canUndo());
    clip.redo_button()->setEnabled(editorState_->canRedo());
}

void Match3EditorMediator::onCurrentLevelChanged(EditorLevelInfo* level) {
    if (!level) return;
    // A level that is still new has no asset to show yet. Once loading is complete, the signal
    // leads to onLevelRead().
    if (level->isNew()) return injector_.get<NtfLevelAssetLoadRequest>()->call(*level);
    onLevelRead(*level);
}

void Match3EditorMediator::onLevelRead(EditorLevelInfo& level) {
    // Another level may have been opened in the meantime; an answer for the former one must not
    // replace the board.
    if (&level != editorState_->currentLevel().get()) return;
    // Still new after loading means there is nothing to show, so the level is closed instead of
    // being put on the board.
    if (level.isNew()) return editorState_->setCurrentLevel(nullptr);
    board_->load(*level.levelAsset());
    showState();
}

// ---- Files.

bool Match3EditorMediator::save() {
    // The edits have to be brought into the level before the request, or the file would get its
    // former content.
    editorState_->updateCurrentLevelInfo();
    fileRequest_->call(Operation::SAVE);
    // The outcome is read right after the call, so saving has to be finished by then. If the level
    // still counts as modified, afterSaving() won't go on.
    return !editorState_->modified();
}

void Match3EditorMediator::afterSaving(std::function<void()> next) {
    // Without changes the step runs at once, inside this call; otherwise it runs later, from the
    // answer.
    if (!editorState_->modified()) return next();
    const auto onAnswer = [this, next](WindowResult* answer) {
        // Discarding goes on without saving, and the level stays marked as modified. Confirming
        // goes on only if the save succeeded.
        if (answer == WindowResult::DISCARD || (answer == WindowResult::SUCCESS && save())) {
            next();
        } else {
            // Closing the question or a failed save ends here. Those waiting for a file operation
            // are told that it was cancelled, and get no file list.
            injector_.get<NtfLevelFileOperationResult>()->call(FileOperationResultType::CANCEL,
                                                               nullptr);
        }
    };
    // The listener is connected before the warning is sent. The slot is kept so that onQuitAsked()
    // can tell whether the question is still open.
    question_ = injector_.get<NtfWarningMessageClosed>()->addOnce(this, onAnswer);
    warn_->call({"Сохранить изменения в текущем файле?",
                 {WindowResult::CLOSE, WindowResult::SUCCESS, WindowResult::DISCARD}});
}

void Match3EditorMediator::onLevelFileOperationRequest(Operation operation) {
    afterSaving([this, operation] { fileRequest_->call(operation); });
}

void Match3EditorMediator::onQuitAsked(bool& prevented) {
    // A number that is still being written counts, too.
    view_->screenRoot()->stage()->setFocus(nullptr);
    // The permission is used up by the one request it was given for. It is needed because after
    // discarding the level still counts as modified, and the same question would come up again.
    if (prevented || std::exchange(mayQuit_, false) || !editorState_->modified()) return;
    prevented = true;
    // The program stays open, but a second question isn't stacked on the first.
    if (question_.connected()) return;
    afterSaving([this] {
        mayQuit_ = true;
        // Patterns that are being edited have a question of their own.
        askToQuit(*injector_.get<Application>());
    });
}

// ---- Patterns and the bot.

void Match3EditorMediator::withPatterns(std::function<void()> next) {
    // With patterns loaded, the step runs at once. Otherwise it waits for a single result, and is
    // dropped if that is neither a completed load nor a new file.
    if (injector_.get<IEditorGeneratorPatternsInfo>()->isLoaded()) return next();
    using Result = GeneratorPatternsFileOperationResultType;
    injector_.get<NtfGeneratorPatternsFileOperationRequestResult>()->addOnce(
        this, [next](Result result) {
            if (result == Result::LOAD_COMPLETE || result == Result::CREATED) next();
        });
    injector_.get<NtfGeneratorPatternsFileOperationRequest>()->call(
        GeneratorPatternsFileOperationType::LOAD_OR_CREATE);
}

// Call this through withPatterns(), as the window gets the patterns object as it stands.
void Match3EditorMediator::editPatterns() {
    injector_.get<NtfRequestGeneratorPatternsWindow>()->call(
        *injector_.get<IEditorGeneratorPatternsInfo>());
}

void Match3EditorMediator::startBot() {
    afterSaving([this] {
        // The listener is added only after the saving is settled. It takes the next result
        // whatever it is, so an earlier one could be used up by the cancellation that
        // afterSaving() sends.
        injector_.get<NtfLevelFileOperationResult>()->addOnce(
            this, [this](FileOperationResultType, LevelFilesInfo* files) {
                // No list means that the operation brought no files, so the start ends quietly. An
                // empty list is different: the folder was read, and the designer is told that it
                // holds no levels.
                if (!files) return;
                if (files->levels().empty()) {
                    return warn_->call({"Не обнаружено ни одного файла уровня"});
                }
                injector_.get<NtfRequestBotStartWindow>()->call(*files);
            });
        fileRequest_->call(Operation::LOAD_LEVELS_FILE_LIST);
    });
}

}  // namespace view::match3Editor
