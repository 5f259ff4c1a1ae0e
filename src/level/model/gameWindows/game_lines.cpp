/*
 * Builds the lines and the fault banner of a level in the look that fits it. The three `create`
 * methods return a window that the caller still has to queue, while `GameFaultWindow` offers its
 * banner to the application's window queue itself and returns the handle.
 */
#include "level/model/gameWindows/game_lines.h"

#include "level/view/gameWindows/line_views.h"
#include "level/view/gameWindows/window_parts.h"
#include "screens/view/application/application_view.h"
#include "ui/game_tasks_line_window.h"

namespace model::gameWindows {
namespace {

// The shuffle, winner and fault lines share these three looks and differ in the text root. The
// order of the types matters: interface, special, hard, normal.
Ref<ui::I_notification_line> lineSaying(Injector& injector, const std::string& textRoot) {
    return view::gameWindows::createInSkin<ui::I_notification_line, ui::notification_line_special,
                                           ui::notification_line_hard,
                                           ui::notification_line_normal>(injector, textRoot);
}

}  // namespace

Ref<view::IWindow> GameLines::createTasksLine() {
    using namespace view::gameWindows;
    // The goals need clips of their own, so this line can't come from `lineSaying`.
    return injector_.create<TasksLineWindowView>(
        createInSkin<ui::I_game_tasks_line_window, ui::game_tasks_line_window_special,
                     ui::game_tasks_line_window_hard, ui::game_tasks_line_window_normal>(
            injector_, "game_tasks_line_window"));
}

Ref<view::IWindow> GameLines::createShuffleLine() {
    return make<view::gameWindows::ShuffleLineView>(
        lineSaying(injector_, "shuffle_notification_line"));
}

Ref<view::IWindow> GameLines::createWinnerLine() {
    return injector_.create<view::gameWindows::GameWinnerLineView>(
        lineSaying(injector_, "winner_notification_line"));
}

Ref<view::IOfferHandle> GameFaultWindow::display(bool lifeLost) {
    return offer(injector_.get<view::IApplicationView>()->windowsQueue(),
                 make<view::gameWindows::GameFaultLineView>(
                     lineSaying(injector_, "fault_notification_line"), lifeLost));
}

}  // namespace model::gameWindows
