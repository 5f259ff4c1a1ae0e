/*
 * Sets up the level editor on top of what every board shares. News between its parts travels
 * through single shared signals, and requests for windows, files and assets lead to commands.
 */
#include "app/config/games/match3_editor_config.h"

#include "app/config/games/match3_editor_windows_config.h"
#include "editor/controller/game/editor/level_file_operations.h"
#include "editor/view/match3Editor/fileWindow/file_window.h"
#include "editor/view/match3Editor/infoWindow/warning_window.h"
#include "editor/view/match3Editor/levelInfoWindow/level_info_window.h"
#include "editor/view/match3Editor/match3_editor_mediator.h"

namespace config {

void Match3EditorConfig::configure() {
    using namespace notify;
    using namespace view::match3Editor;
    // This override replaces that of the base, so it must call it: otherwise neither the board's
    // signals nor its own source of chance would be mapped.
    Match3Config::configure();
    map<NtfWarningMessageClosed>().toSingleton();
    map<NtfCurrentLevelChanged>().toSingleton();
    map<NtfSaveCurrentLevelStateRequest>().toSingleton();
    map<NtfRedrawRequest>().toSingleton();
    map<NtfPortalIdInputTextFocusOut>().toSingleton();
    map<NtfLevelFileOperationResult>().toSingleton();
    map<NtfLevelFileCreated>().toSingleton();
    map<NtfLevelAssetLoadComplete>().toSingleton();
    // Users ask for the interface; another kind of file dialog needs a change only here.
    map<IFileDialogs>().toSingleton<WindowFileDialogs>();

    command<NtfRequestWarningMessage, ShowWarningWindow>();
    command<NtfRequestLevelInfoWindow, ShowLevelInfoWindow>();
    command<NtfLevelFileOperationRequest, controller::ApplyLevelFileOperation>();
    command<NtfLevelAssetLoadRequest, controller::LoadLevelAsset>();

    mediator<Match3EditorView, Match3EditorMediator>();
    mediator<LevelInfoWindowView, LevelInfoWindowMediator>();

    Config::configure<Match3EditorWindowsConfig>();
}

}  // namespace config
