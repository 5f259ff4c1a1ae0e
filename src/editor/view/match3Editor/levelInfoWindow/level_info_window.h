/*
 * Declares the window for a level's basic data, the mediator behind it and the command that opens
 * it. The command hands its level to the view, and the mediator reaches it through the view, so
 * all three work on one object. That is how the command finds the confirmed values once the window
 * has closed.
 */
#pragma once

#include <optional>

#include "editor/notify/editor/editor_signals.h"
#include "editor/view/match3Editor/core/tool_window.h"
#include "platform/system/file_dialogs.h"
#include "screens/controller/show_confirm_window.h"
#include "ui/match3_editor_window_level_info.h"

namespace view::match3Editor {

/// The number, folder, size and moves of a new level; of the open one only the moves can change.
class LevelInfoWindowView final : public ToolWindow<ui::match3_editor_window_level_info> {
public:
    LevelInfoWindowView(const Ref<ui::match3_editor_window_level_info>& clip,
                        Ref<EditorLevelInfo> level)
        : ToolWindow(clip), level_(std::move(level)) {}

    EditorLevelInfo& level() const { return *level_; }

private:
    const Ref<EditorLevelInfo> level_;
};

// Checks the fields and moves their values into the level. It doesn't create or save anything, but
// leaves that to the command, which learns of success from the window's result.
class LevelInfoWindowMediator final : public Mediator {
public:
    explicit LevelInfoWindowMediator(Inject in)
        : window_(in), dialogs_(in), warn_(in), warningClosed_(in) {}
    void init() override;

private:
    struct Mistake {
        std::string warning;
        // Not owned: it points to a field of the window's clip, so a mistake is meant to be used
        // at once and not stored.
        InputField* field;
    };

    void showFile();
    void chooseFolder();
    std::optional<Mistake> firstMistake() const;
    void confirm();

    Ref<LevelInfoWindowView> window_;
    Ref<IFileDialogs> dialogs_;
    Ref<notify::NtfRequestWarningMessage> warn_;
    // Tells that a warning was closed, so that the focus can return to the faulty field.
    Ref<notify::NtfWarningMessageClosed> warningClosed_;
};

/// A new level that is confirmed is made, opened and saved.
class ShowLevelInfoWindow final : public controller::ShowConfirmWindow {
public:
    explicit ShowLevelInfoWindow(Inject in) : ShowConfirmWindow(in), level_(in) {}

private:
    Ref<IWindow> createWindow(const Ref<ClipBinding>&, AssetsGroup&) override;
    void onWindowResult(const Value& result) override;

    Ref<EditorLevelInfo> level_;
};

}  // namespace view::match3Editor
