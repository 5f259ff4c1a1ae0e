#pragma once

#include "board/notify/game/game_signals.h"
#include "level/model/gameLevels/game_levels.h"
#include "level/model/gameWindows/game_enter_window_state.h"
#include "level/model/gameWindows/game_windows.h"
#include "platform/core/context.h"
#include "services/model/events/game_events.h"

// From the play button to the board.

namespace model::gameWindows {

/// The player wants to play. If he can, the first two levels open at once, and later ones show
/// their start window.
class TryStartGame final : public Command {
public:
    explicit TryStartGame(Inject in);
    void execute() override;

private:
    void enter();

    Injector& injector_;
    Ref<gameLevels::ILevelsSequence> sequence_;
    Ref<gameLevels::ILevelId> level_;
};

class GameEnterWindow final : public IGameEnterWindow {
public:
    explicit GameEnterWindow(Inject in) : injector_(in.injector()) {}

    Ref<view::IOfferHandle> display(const Ref<gameLevels::ILevelsSequence>& levelsSequence,
                                    bool autoEnter, bool gotoHome) override;

private:
    Injector& injector_;
};

/// A level opens with the boosters that were marked; the next one begins without any.
class ResetEnterWindowState final : public Command {
public:
    explicit ResetEnterWindowState(Inject in) : state_(in) {}
    void execute() override { state_->clear(); }

private:
    Ref<IGameEnterWindowState> state_;
};

/// Tells data files why a level couldn't be entered.
class EnterGameEvents final : public virtual Object {
public:
    static constexpr const char* EVENTS[] = {"GameEnterFault"};

    explicit EnterGameEvents(Inject in) : fault_(in), event_(in.named(EVENTS[0])) {}
    void init() override;

private:
    Ref<notify::NtfGameEnterFault> fault_;
    Ref<events::IGameEventSignal> event_;
};

class RegisterEnterGameEvents final : public Command {
public:
    explicit RegisterEnterGameEvents(Inject in) : request_(in) {}
    void execute() override { request_->registerObserver<EnterGameEvents>(); }

private:
    Ref<events::IGameEventsRequest> request_;
};

}  // namespace model::gameWindows
