#include "level/model/gameWindows/level_windows_config.h"

#include "board/notify/game/game_signals.h"
#include "level/controller/game/show_leave_game_screen_confirm_window.h"
#include "level/model/gameWindows/game_lines.h"

namespace model::gameWindows {

void LevelWindowsConfig::configure() {
    using namespace notify;
    map<IGameLines>().toType<GameLines>();
    map<IGameFaultWindow>().toType<GameFaultWindow>();
    command<NtfLeaveGameScreenButtonClicked, controller::ShowLeaveGameScreenConfirmWindow>();
}

}  // namespace model::gameWindows
