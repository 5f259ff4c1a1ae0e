#pragma once

#include <functional>

#include "board/field/game_field_mediator.h"
#include "board/notify/game/game_signals.h"
#include "level/model/gameWindows/game_windows.h"
#include "platform/core/context.h"

// The windows that take their turn among the animations of a level: at its start, at a shuffle, and
// after its winning move. One that can't be shown is passed over.

namespace model::gameStatus {
class WinPayment;
}

namespace model::gameWindows {

/// Calls `show` as soon as its window would lie over no other one: the player may have paused, or
/// be in the bank. What stays above all windows, like a dialog, doesn't count.
void whenNoWindowIsOpen(Object* owner, Injector& injector, std::function<void()> show);

/// Tells the goals, before anything else happens on the board.
class ShowTasksLineWindow final : public Command, public IAsyncQueueTask {
public:
    explicit ShowTasksLineWindow(Inject in) : injector_(in.injector()), request_(in) {}
    void execute() override { std::exchange(request_, nullptr)->register_(this); }

    int priority() const override { return 0; }
    void start(const Ref<ISuspended>& done) override;

private:
    Injector& injector_;
    Ref<notify::IGameStartAnimationsRequest> request_;
};

/// Says that the board will be shuffled. That waits until the line has left.
class ShowShuffleWindow final : public Command {
public:
    explicit ShowShuffleWindow(Inject in) : injector_(in.injector()), board_(in) {}
    void execute() override;

private:
    Injector& injector_;
    Ref<view::games::GameFieldMediator> board_;
};

/// The first thing after the winning move: a line that says so.
class ShowGameWinnerWindow final : public Command, public IAsyncQueueTask {
public:
    explicit ShowGameWinnerWindow(Inject in) : injector_(in.injector()), request_(in) {}
    void execute() override { std::exchange(request_, nullptr)->register_(this); }

    int priority() const override { return 0; }
    void start(const Ref<ISuspended>& done) override;

private:
    Injector& injector_;
    Ref<notify::IGameCompleteAnimationsRequest> request_;
};

/// The last window after a win: the coins. Until they fly, the counters show what the player had
/// without them.
class ShowRewardScreen final : public Command, public IAsyncQueueTask {
public:
    explicit ShowRewardScreen(Inject in);
    void execute() override;

    int priority() const override { return 2; }
    void start(const Ref<ISuspended>& done) override;

private:
    Ref<view::IOfferHandle> show();

    Injector& injector_;
    Ref<notify::IGameCompleteAnimationsRequest> request_;
    Ref<gameStatus::WinPayment> payment_;
    Ref<ISuspended> heldBack_;
};

/// All that follows the winning move, once the board has come to rest.
class GameCompleteAnimation final : public virtual Object {
public:
    explicit GameCompleteAnimation(Inject in) : board_(in), request_(in) {}

    /// The trigger turns true when it is over.
    Ref<ITrigger> execute();

protected:
    /// What hasn't been shown by now never will be.
    void onDestroy() override { tasks_->destroy(); }

private:
    const Ref<notify::GameCompleteAnimationsRequest> tasks_ =
        make<notify::GameCompleteAnimationsRequest>();
    Ref<view::games::GameFieldMediator> board_;
    Ref<notify::NtfRequestGameCompleteAnimations> request_;
};
using IGameCompleteAnimation = GameCompleteAnimation;

}  // namespace model::gameWindows
