#pragma once

#include <string>

class ILayoutAssets;

namespace view::games {

/// How the names of goals' icons begin: those beside the board, and the larger ones of windows.
inline constexpr const char* BOARD_GOAL_ICONS = "game_match3_task_";
inline constexpr const char* WINDOW_GOAL_ICONS = "ui_game_task_";

/// The texture that stands for a goal: its own among `icons`, or that of its kind of object, or
/// else the board's picture of what it wants.
std::string goalIconName(ILayoutAssets& assets, const std::string& icons,
                         const std::string& goalId);

}  // namespace view::games
