#pragma once

#include "board/animations/animation_queue.h"
#include "board/notify/game/game_signals.h"
#include "match3/field/match3_game_field.h"
#include "screens/model/display/screen_suspender.h"
#include "screens/model/tutorial/tutorial.h"

namespace controller {

/// The board has appeared: plays what all modules want to happen before the first move. The screen
/// stays until that is over.
class ShowGameStartAnimations final : public Command {
public:
    explicit ShowGameStartAnimations(Inject in)
        : screen_(in), board_(in), request_(in), completed_(in) {}
    void execute() override;

private:
    Ref<model::display::IScreenSuspender> screen_;
    Ref<match3::IMatch3GameField> board_;
    Ref<notify::NtfGameStartAnimationsRequest> request_;
    Ref<match3::NtfGameStartAnimationsCompleted> completed_;
};

/// The board's own part in what happens before the first move: bonuses find their cells, and a
/// board without a move is shuffled. A tutorial wants the board as its file tells it.
class OnGameFieldShowComplete final : public Command, public IAsyncQueueTask {
public:
    explicit OnGameFieldShowComplete(Inject in)
        : request_(in), board_(in), queue_(in), tutorial_(in) {}
    void execute() override { std::exchange(request_, nullptr)->register_(this); }

    int priority() const override { return 1; }
    void start(const Ref<ISuspended>& done) override;

private:
    Ref<notify::IGameStartAnimationsRequest> request_;
    Ref<match3::IMatch3GameField> board_;
    Ref<view::games::IAnimationQueue> queue_;
    Ref<model::tutorial::ITutorial> tutorial_;
};

}  // namespace controller
