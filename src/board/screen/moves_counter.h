#pragma once

#include "board/package.h"
#include "platform/core/context.h"
#include "platform/display/display_object.h"
#include "screens/view/application/clocks.h"

namespace match3 {
class GameStepsCounter;
}

namespace view::games {

class GameView;
class ZoomAnimation;

/// Shows the moves that are left: a plain number, and for the last five a large one that throbs.
/// When it comes to five, the player is warned once.
///
/// While the game screen is shown, the container gives it.
class GameStepsMediator final : public Mediator {
public:
    explicit GameStepsMediator(Inject in);
    void init() override;

    /// Shows a count, whatever the model says: a won level counts its moves down.
    void updateStepsLeft(int count);
    /// The same for moves that were added.
    void updateStepsAdd(int count);
    /// Where things set off that are made of moves.
    DisplayObject& lastStepsCounterView() const;

protected:
    void onDestroy() override;

private:
    void warn();

    Injector& injector_;
    Ref<GameView> view_;
    Ref<GameStepsCounter> steps_;
    Ref<IActiveClock> clock_;
    Ref<ZoomAnimation> alarm_;
    Ref<ZoomAnimation> added_;
};
using IGameStepsView = GameStepsMediator;

}  // namespace view::games
