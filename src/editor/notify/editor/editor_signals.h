#pragma once

#include <string>
#include <vector>

#include "editor/view/match3Editor/helpers/editor_level_info.h"
#include "editor/view/match3Editor/helpers/level_files_info.h"
#include "match3/field/game_cell.h"
#include "screens/view/windows/window.h"

namespace notify {

// ---- Warnings and questions.

struct WarningMessage {
    /// Shown as it stands.
    std::string text;
    std::vector<view::WindowResult*> results = {view::WindowResult::SUCCESS,
                                                view::WindowResult::CLOSE};
};

class NtfRequestWarningMessage final : public Notice<const WarningMessage&> {};
/// Whichever warning it was: who has asked takes the next one.
class NtfWarningMessageClosed final : public Notice<view::WindowResult*> {};

// ---- The level that is open.

/// Null when none is open any more.
class NtfCurrentLevelChanged final : public Notice<view::match3Editor::EditorLevelInfo*> {};
/// Sent just before each change of it, which can then be undone.
class NtfSaveCurrentLevelStateRequest final : public Notice<> {};
/// The level's board has changed behind the screen's back. True also drops the selection.
class NtfRedrawRequest final : public Notice<bool> {};
class NtfPortalIdInputTextFocusOut final : public Notice<match3::GameCell*> {};

// ---- Windows.

class NtfRequestLevelInfoWindow final : public Notice<view::match3Editor::IEditorLevelInfo&> {};
class NtfRequestTasksWindow final : public Notice<view::match3Editor::IEditorLevelInfo&> {};
class NtfRequestGeneratorWindow final : public Notice<view::match3Editor::IEditorLevelInfo&> {};
class NtfRequestBotStartWindow final : public Notice<view::match3Editor::ILevelFilesInfo&> {};

// ---- Level files.

enum class LevelFileOperationType : uint8_t {
    OPEN,
    OPEN_LAST,
    OPEN_NEXT,
    OPEN_PREVIOUS,
    CREATE,
    CLONE,
    SAVE,
    LOAD_LEVELS_FILE_LIST,
};

enum class FileOperationResultType : uint8_t { CANCEL, SUCCESS };

class NtfLevelFileOperationRequest final : public Notice<LevelFileOperationType> {};
/// Ends every operation, however it went. Only a listing that succeeded brings a list.
class NtfLevelFileOperationResult final
    : public Notice<FileOperationResultType, view::match3Editor::LevelFilesInfo*> {};
class NtfLevelFileCreated final : public Notice<view::match3Editor::EditorLevelInfo&> {};

/// Reads the file of a level into it.
class NtfLevelAssetLoadRequest final : public Notice<view::match3Editor::EditorLevelInfo&> {};
/// The level has its `levelAsset()` now, unless its file couldn't be read.
class NtfLevelAssetLoadComplete final : public Notice<view::match3Editor::EditorLevelInfo&> {};

}  // namespace notify
