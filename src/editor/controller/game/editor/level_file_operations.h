#pragma once

#include <functional>

#include "editor/view/match3Editor/helpers/editor_state.h"
#include "platform/core/context.h"
#include "platform/system/file_dialogs.h"
#include "services/model/settings/local_settings.h"

namespace controller {

/// Opens, creates, saves or lists level files, and remembers the folder and the level for the next
/// start. What fails is told in a warning; a result is sent in any case.
class ApplyLevelFileOperation final : public Command {
public:
    explicit ApplyLevelFileOperation(Inject in);
    void execute() override;

private:
    using Operation = notify::LevelFileOperationType;
    using LevelId = model::gameLevels::LevelId;
    /// Tells whether it has done anything.
    using Step = std::function<bool(const std::string& path)>;

    bool openLast();
    bool open(const std::string& file);
    bool openBeside(const std::string& folder);
    bool create(const std::string& folder);
    bool save();
    void makeCurrent(const Ref<LevelId>& level);

    /// The folder that was stored, or that of the game's own levels.
    std::string levelFolder() const;
    /// Takes a step with the stored folder; the user is asked for one when there is none.
    void inLevelFolder(const std::string& title, Step step);
    void ask(const FileQuestion& question, Step step);
    /// Takes the last step of the operation, and sends its result.
    void finish(const std::function<bool()>& step);

    Injector& injector_;
    const Operation operation_;
    Ref<model::settings::ILocalSettings> settings_;
    Ref<view::match3Editor::IEditorState> state_;
    Ref<IFileDialogs> dialogs_;
    Ref<notify::NtfRequestWarningMessage> warn_;
    Ref<view::match3Editor::LevelFilesInfo> listing_;
};

/// Reads a level's file while the editor goes on.
class LoadLevelAsset final : public Command {
public:
    explicit LoadLevelAsset(Inject in) : level_(in), logger_(in), warn_(in), complete_(in) {}
    void execute() override;

private:
    void finish(const std::function<std::string()>& read);

    Ref<view::match3Editor::EditorLevelInfo> level_;
    Ref<ILogger> logger_;
    Ref<notify::NtfRequestWarningMessage> warn_;
    Ref<notify::NtfLevelAssetLoadComplete> complete_;
};

}  // namespace controller
