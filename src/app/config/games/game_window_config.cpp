/*
 * Joins the board to the windows of a level, by taking in their configurations and binding two
 * signals to commands that open windows.
 */
#include "app/config/games/game_window_config.h"

#include "app/config/games/match3_game_config.h"
#include "level/model/gameStatus/math3_game_status_mediator.h"
#include "level/model/gameWindows/game_screen_commands.h"
#include "level/model/gameWindows/level_windows_config.h"

namespace config {

void GameWindowConfig::configure() {
    Config::configure<Match3GameConfig>();
    command<match3::NtfGameFieldShuffled, model::gameWindows::ShowShuffleWindow>();
    // Match3GameConfig binds two more commands to this signal, so one request has three.
    command<notify::NtfRequestGameCompleteAnimations, model::gameWindows::ShowRewardScreen>();
    Config::configure<model::gameWindows::LevelWindowsConfig,
                      model::gameStatus::GameStatusConfig>();
}

}  // namespace config
