#pragma once

#include "board/field/game_field_mediator.h"
#include "board/notify/game/game_signals.h"
#include "platform/core/context.h"
#include "player/model/profile/credit.h"

// What follows the result of a level, once its board has played everything. Each leads off the
// level's screen, whatever fails on the way.

namespace model::gameStatus {

class EndAction : public Command {
public:
    explicit EndAction(Inject in) : injector_(in.injector()), request_(in), board_(in) {}
    /// From here on nobody touches the board.
    void execute() final;

protected:
    virtual void show() = 0;
    gameLevels::ILevelsSequence& sequence() const { return *request_->levelsSequence; }

    Injector& injector_;
    Ref<notify::IGameScreenRequest> request_;
    Ref<view::games::GameFieldMediator> board_;
};

/// Celebrates, shows the reward, and brings the player home.
class DoCompleteGame final : public EndAction {
public:
    using EndAction::EndAction;

private:
    void show() override;
};

/// Says that the level is lost, and whether a life went with it; then brings the player home.
class DoLeaveGame : public EndAction {
public:
    explicit DoLeaveGame(Inject in) : EndAction(in), credit_(in) {}

protected:
    virtual void goOn() { sequence().navigateToRootScreen(); }

private:
    void show() final;
    void showLine();

    Ref<profile::ICredit> credit_;
};

/// Leaves a level like `DoLeaveGame`, but offers it once more to a player who can pay for it.
class DoRestartGame final : public DoLeaveGame {
public:
    using DoLeaveGame::DoLeaveGame;

private:
    void goOn() override;
    void offerAgain();
};

}  // namespace model::gameStatus
