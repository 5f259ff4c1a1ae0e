#pragma once

#include "board/model/gameStatus/game_status.h"
#include "board/notify/game/game_signals.h"
#include "platform/core/context.h"

// What follows the result of a level, once its board has played everything.

namespace model::gameStatus {

class EndAction : public Command {
public:
    explicit EndAction(Inject in) : injector_(in.injector()), request_(in), result_(in) {}
    /// From here on nobody touches the board.
    void execute() final;

protected:
    /// Tells the player how it went; `next` is to be called when he has seen it.
    virtual void show(std::function<void()> next);
    virtual void goOn() = 0;

    Injector& injector_;
    Ref<notify::IGameScreenRequest> request_;

private:
    Ref<GameResult> result_;
};

/// Celebrates, and opens the next level. After the last one the player is at home.
class DoCompleteGame final : public EndAction {
public:
    using EndAction::EndAction;

private:
    void show(std::function<void()> next) override;
    void goOn() override;
};

/// The same level once more; the bonuses that were chosen for it are spent.
class DoRestartGame final : public EndAction {
public:
    using EndAction::EndAction;

private:
    void goOn() override;
};

class DoLeaveGame final : public EndAction {
public:
    using EndAction::EndAction;

private:
    void show(std::function<void()> next) override { next(); }
    void goOn() override { request_->levelsSequence->navigateToRootScreen(); }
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

}  // namespace model::gameStatus
