#pragma once

#include "board/screen/game_view.h"
#include "match3/notify/match3_signals.h"
#include "platform/core/context.h"
#include "screens/model/tutorial/tutorial.h"
#include "screens/utils/tween/smooth_value.h"
#include "screens/view/effects/presentation.h"

namespace view::games {

class AnimationQueue;
class GameFieldView;

/// Puts the board on the game screen, covers the screen with its background, and minds the buttons
/// that lead away from the level.
class GameMediator final : public Mediator {
public:
    explicit GameMediator(Inject in);
    void init() override;

protected:
    void onDestroy() override;

private:
    void showBoard();
    void fitBackground();
    void updateLeaveButton();

    Injector& injector_;
    Ref<GameView> view_;
    Ref<IActiveClock> clock_;
    Ref<AnimationQueue> queue_;
    Ref<IAnimationFactory> factory_;
    Ref<Match3Signals> signals_;
    Ref<model::tutorial::ITutorial> tutorial_;
    Ref<GameFieldView> board_;
    bool tasksCompleted_ = false;
};

/// Lets the board and the panels come in, and go when somebody wants them out of the way. The
/// background comes nearer as they go.
class GameViewMediator final : public Mediator, public IActiveAnimatable {
public:
    explicit GameViewMediator(Inject in) : view_(in), clock_(in) {}
    void init() override;

    bool advanceTime(double seconds) override;

protected:
    void onDestroy() override { clock_->removeActive(this); }

private:
    Ref<GameView> view_;
    Ref<IActiveClock> clock_;
    Ref<SmoothValue> backgroundScale_ = make<SmoothValue>(false, 0.35, 1.1, 1);
};

}  // namespace view::games
