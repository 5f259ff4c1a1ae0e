/*
 * Opens the pause window over a level that is still being played. The same completion status is
 * used twice: beforeExecute cancels the command if the level is already over, and onWindowShow
 * closes the window if that happens later.
 */
#include "level/controller/game/show_leave_game_screen_confirm_window.h"

#include "level/view/gameWindows/game_pause_window_view.h"
#include "level/view/gameWindows/window_parts.h"
#include "ui/game_pause_window.h"
#include "utils/trigger/on_triggered.h"

namespace controller {

void ShowLeaveGameScreenConfirmWindow::beforeExecute() {
    if (status_->isGameCompleted()->triggerValue()) cancel();
}

Ref<view::IWindow> ShowLeaveGameScreenConfirmWindow::createWindow(const Ref<ClipBinding>&,
                                                                  AssetsGroup&) {
    using namespace view::gameWindows;
    // The three skins share one interface, so the window view doesn't depend on which is chosen.
    return injector().create<GamePauseWindowView>(
        createInSkin<ui::I_game_pause_window, ui::game_pause_window_special,
                     ui::game_pause_window_hard, ui::game_pause_window_simple>(
            injector(), "game_pause_window"));
}

/// The board plays on behind it, and may bring the level to its end.
void ShowLeaveGameScreenConfirmWindow::onWindowShow(view::IWindow& window) {
    onTriggered(&window, status_->isGameCompleted(), [&window] { window.close(); });
}

}  // namespace controller
