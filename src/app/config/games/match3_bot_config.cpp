/*
 * Wires the level editor's bot: what starts it, what reports on it, and the windows that show it.
 * Requests are bound to commands, while news is mapped as shared signals, so that whoever sends
 * and whoever listens meet in one object.
 */
#include "app/config/games/match3_bot_config.h"

#include "app/config/games/match3_editor_config.h"
#include "editor/controller/game/editor/bot/apply_bot_statistics_file_operation.h"
#include "editor/controller/game/editor/bot/run_game_bot.h"
#include "editor/view/match3Editor/bot/bot_start_window.h"
#include "editor/view/match3Editor/bot/bot_statistics_window.h"

namespace config {

void Match3BotConfig::configure() {
    using namespace notify;
    using namespace view::match3Editor;

    // The bot builds on the editor's configuration, which in turn brings the signals of the board.
    Config::configure<Match3EditorConfig>();

    map<NtfBotStopRequest>().toSingleton();
    map<NtfBotProgressed>().toSingleton();
    map<NtfBotCompleted>().toSingleton();
    map<NtfBotAllCompleted>().toSingleton();
    command<NtfBotRunRequest, controller::RunGameBot>();

    // The answer to the file request bound below; it comes back as a signal of its own.
    map<NtfBotStatisticsFileOperationResult>().toSingleton();
    command<NtfBotStatisticsFileOperationRequest, controller::ApplyBotStatisticsFileOperation>();

    command<NtfRequestBotStartWindow, ShowBotStartWindow>();
    mediator<BotStartWindowView, BotStartWindowMediator>();
    mediator<BotStartWindowListItemView, BotStartWindowListItemMediator>();

    command<NtfRequestBotStatisticsWindow, ShowBotStatisticsWindow>();
    mediator<BotStatisticsWindowView, BotStatisticsWindowMediator>();
    mediator<BotStatisticsItemView, BotStatisticsItemMediator>();
}

}  // namespace config
