/*
 * Plays what comes before the first move: one command gathers the tasks, runs them and then
 * reports the end, while the other adds the board's own checks as one such task.
 */
#include "board/controller/game/game_start_animations.h"

#include "utils/trigger/on_triggered.h"
#include "utils/workflow/finally.h"

namespace controller {

void ShowGameStartAnimations::execute() {
    const auto tasks = make<notify::GameStartAnimationsRequest>();
    const Ref<ISuspended> screen = screen_->suspend(this);
    // One module that fails mustn't keep the level from beginning.
    uncaught::guard([&] { request_->call(*tasks); });
    // Connected before the tasks start, so an end that comes at once is heard too.
    onTriggered(board_.get(), tasks->completed(), [screen, completed = completed_] {
        screen->release();
        completed->call();
    });
    tasks->start(nullptr);
}

void OnGameFieldShowComplete::start(const Ref<ISuspended>& done) {
    // Runs on each way out, also for a tutorial. Going through the queue puts the release behind
    // animations that the checks have queued.
    const Finally finish([&] { queue_->add([done] { done->release(); }); });
    if (tutorial_->active()) return;
    board_->checkGameObjectsToCreate();
    board_->checkMoveVariantsExists();
}

}  // namespace controller
