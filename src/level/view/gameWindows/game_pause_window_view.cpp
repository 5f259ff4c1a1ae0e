#include "level/view/gameWindows/game_pause_window_view.h"

#include "level/view/gameWindows/goal_views.h"
#include "level/view/gameWindows/window_parts.h"
#include "match3/tasks/game_tasks_list.h"
#include "screens/view/panels/fullscreen_button.h"
#include "screens/view/panels/sound_controls.h"
#include "ui/game_pause_window.h"
#include "ui/game_task_ui.h"

namespace view::gameWindows {

GamePauseWindowView::GamePauseWindowView(Inject in, const Ref<ui::I_game_pause_window>& clip)
    : LayoutWindow(clip),
      injector_(in.injector()),
      clip_(clip),
      level_(in),
      status_(in),
      flags_(make<Set>(classOf<ISoundControlsView>(), classOf<IFullscreenButtonSlide>())) {}

void GamePauseWindowView::init() {
    showLevelNumber(*clip_->title(), level_->levelID->index());
    hold(level_->levelsSequence->gameEnterWindowBanner()->display(clip_->progressContainer()));
    for (const Ref<match3::GameTask>& goal : injector_.get<match3::IGameTasksList>()->tasks()) {
        clip_->tasksContainer()->addChild(
            injector_.create<TaskUIView>(ui::game_task_ui_normal::create(injector_), *goal));
    }
    fillRow(*clip_->tasksContainer(), TaskUIView::LARGEST);

    LeaveWarning* warning = hold(injector_.create<LeaveWarning>(clip_->popupPlace()));
    clip_->resume_button()->clicked.add(this, [this] { close(); });
    // What waits for the window to close must find the level over, or it still sells moves.
    clip_->leave_button()->clicked.add(this, [this, warning] {
        if (!warning->passes()) return;
        status_->leaveGame();
        close();
    });
    clip_->restart_button()->clicked.add(this, [this, warning] {
        if (!warning->passes()) return;
        status_->replayGame();
        close();
    });
}

}  // namespace view::gameWindows
