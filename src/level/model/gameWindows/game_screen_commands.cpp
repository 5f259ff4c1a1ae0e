/*
 * Runs the windows that take turns with the animations of the board. The commands for the start
 * and the win register themselves as tasks in `execute`; their `start` shows a window and releases
 * `done` when the next task may follow. The shuffle line enters the animation queue directly
 * instead. `GameCompleteAnimation` gathers the tasks of a win and starts them when the board is
 * ready.
 */
#include "level/model/gameWindows/game_screen_commands.h"

#include "board/model/gameStatus/game_status.h"
#include "board/screen/game_view.h"
#include "level/model/gameStatus/win_payment.h"
#include "screens/view/application/application_view.h"
#include "screens/view/windows/window_roles.h"
#include "utils/trigger/on_triggered.h"

namespace model::gameWindows {
namespace {

using view::games::GameFieldMediator;

/// Nobody touches the board while the line is there. `done` is released when it has left the stage.
void showLineOverBoard(Injector& injector, Ref<view::IWindow> (IGameLines::*create)(),
                       const Ref<ISuspended>& done) {
    const Ref<GameFieldMediator> board = injector.get<GameFieldMediator>();
    // Bundled so that one release both gives the board back to the player and lets the waiting
    // queue go on.
    const auto finish = make<SuspendedCollection>(board->suspendUserInteraction(done.get()), done);
    const bool shown = uncaught::guard([&] {
        const Ref<view::IWindow> line = std::invoke(create, *injector.get<IGameLines>());
        const auto handle =
            injector.get<view::IApplicationView>()->windowsQueue().appendWindow(line);
        // The result may come while the line is still leaving, so the release waits for `left` as
        // well.
        handle->addResultHandler(
            board.get(), [board = board.get(), finish, left = handle->readyToRemoveFromStage()](
                             view::IWindow&, const Value&) {
                onTriggered(board, left, [finish] { finish->release(); });
            });
    });
    // A line that couldn't be made gives no result, and without this the board would stay blocked.
    if (!shown) finish->release();
}

}  // namespace

void whenNoWindowIsOpen(Object* owner, Injector& injector, std::function<void()> show) {
    const view::IWindowsQueue& queue = injector.get<view::IApplicationView>()->windowsQueue();
    // The first window that counts is waited for, then the whole queue is searched again. With two
    // such windows open, `show` runs after both have given their results.
    for (const Ref<view::IWindow>& each : queue.windowsList()) {
        if (cast<view::ITopMostWindow>(each)) continue;
        // Its result may lead to another window.
        return queue.getWindowHandle(each.get())
            ->addResultHandler(owner, [owner, &injector, show](auto&&...) {
                whenNoWindowIsOpen(owner, injector, show);
            });
    }
    show();
}

void ShowTasksLineWindow::start(const Ref<ISuspended>& done) {
    showLineOverBoard(injector_, &IGameLines::createTasksLine, done);
}

void ShowShuffleWindow::execute() {
    const auto wait = make<SuspendedCommand>();
    // The queue gets two entries: this one brings up the line, and `wait` below holds back
    // whatever is added later until the line has left.
    board_->animationQueue().add([board = board_.get(), &injector = injector_, wait] {
        whenNoWindowIsOpen(board, injector, [&injector, wait] {
            const auto level = injector.get<gameStatus::IGameStatus>();
            // The level may have ended while another window was open. The line is skipped then,
            // but `wait` must still be released or the queue would stand still.
            if (level->isGameCompleted()->triggerValue()) return wait->release();
            showLineOverBoard(injector, &IGameLines::createShuffleLine, wait);
        });
    });
    board_->animationQueue().add(wait);
}

void ShowGameWinnerWindow::start(const Ref<ISuspended>& done) {
    showLineOverBoard(injector_, &IGameLines::createWinnerLine, done);
}

ShowRewardScreen::ShowRewardScreen(Inject in)
    : injector_(in.injector()), request_(in), payment_(in) {}

void ShowRewardScreen::execute() {
    // Covers the sums paid up to this moment. What `pay` adds later in `show` comes after the
    // release, so this handle doesn't hold it back.
    heldBack_ = hold(payment_->holdBack());
    std::exchange(request_, nullptr)->register_(this);
}

void ShowRewardScreen::start(const Ref<ISuspended>& done) {
    Ref<view::IOfferHandle> window;
    // Without a window there is no result to wait for. Coins that `show` paid before it failed
    // stay paid.
    if (!uncaught::guard([&] { window = show(); })) return done->release();
    window->result()->handle(payment_.get(), unsuspendAndCall(done));
}

Ref<view::IOfferHandle> ShowRewardScreen::show() {
    heldBack_->release();
    // The powerups that were left on the board have been counted only now.
    payment_->pay();
    injector_.get<view::games::IGameView>()->gameInterfaceHideRequest().suspend(this);
    const profile::IGameCompleteCoinsReward& reward = payment_->reward();
    // With a count of 50, of which 10 are for opened locations and 5 additional, the window gets
    // 15 on the left and 35 on the right.
    const int left = reward.bonusForOpenedLocations() + reward.additionalBonus();
    return injector_.get<IRewardWindow>()->display(left, reward.count() - left,
                                                   reward.specialCount());
}

// The call on `request_` gathers the tasks, so it has to come before `start` can run. If it
// throws, the tasks registered by then are still started.
Ref<ITrigger> GameCompleteAnimation::execute() {
    // One module that fails mustn't keep the player in the level.
    uncaught::guard([&] { request_->call(*tasks_); });
    onTriggered(board_.get(), board_->animationQueue().animationsReadyToRelease(),
                [tasks = tasks_] { tasks->start(nullptr); });
    return tasks_->completed();
}

}  // namespace model::gameWindows
