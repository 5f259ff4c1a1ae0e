#pragma once

#include "model/games/field/match3_game_field.h"
#include "platform/core/context.h"
#include "platform/display/clock.h"
#include "utils/trigger.h"
#include "view/games/field/game_field_view.h"

namespace view::games {

class AnimationQueue;
using IAnimationQueue = AnimationQueue;
class NextMoveHelper;
using INextMoveHelper = NextMoveHelper;

/// The hand of the player on the board, and its stage director.
///
/// It turns touches into selections and swaps. The model works out a whole move at once; what it
/// announces on the way becomes one entry each of the animation queue, and the board takes no
/// touches until the last of them has played.
///
/// While there is a board on the screen, the container gives it as `IGameFieldView`.
class GameFieldMediator final : public Mediator, public IAnimatable {
public:
    explicit GameFieldMediator(Inject in);
    void init() override;

    Match3GameField& gameField() const { return *gameField_; }
    GameFieldView& view() const { return *view_; }
    AnimationQueue& animationQueue() const { return *animationQueue_; }
    IAnimationFactory& animationFactory() const { return *animationFactory_; }
    NextMoveHelper& nextMoveHelper() const { return *nextMoveHelper_; }

    /// The player moves what lies on `active` onto `target`. The two must be able to swap.
    void onCellsSwaped(GameCell& target, GameCell& active);

    GameCell* selectedCell() const { return selectedCell_; }
    void setSelectedCell(GameCell* cell);

    /// Keeps the player's hands off the board until the handle is released.
    Ref<ISuspended> suspendUserInteraction(Object* owner) { return userLock_->suspend(owner); }
    bool userInteractionSuspended() const { return userLock_->triggerValue(); }

    void advanceTime(double seconds) override;

protected:
    void onDestroy() override;

private:
    Injector& injector_;
    Ref<GameFieldView> view_;
    Ref<Match3GameField> gameField_;
    Ref<AnimationQueue> animationQueue_;
    Ref<IAnimationFactory> animationFactory_;
    Ref<NextMoveHelper> nextMoveHelper_;
    Ref<SuspendedTrigger> userLock_ = make<SuspendedTrigger>(true);
    GameCell* selectedCell_ = nullptr;
};

using IGameFieldView = GameFieldMediator;

}  // namespace view::games
