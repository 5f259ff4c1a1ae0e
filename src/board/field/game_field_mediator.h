#pragma once

#include "board/animations/animation_factory.h"
#include "board/animations/animation_queue.h"
#include "board/field/game_field_view.h"
#include "match3/field/match3_game_field.h"
#include "platform/core/context.h"
#include "platform/display/clock.h"
#include "screens/model/sound/sound_system.h"
#include "utils/trigger/trigger.h"

namespace match3 {
class ActivePowerupSelector;
}

namespace view::games {

class NextMoveHelper;

/// The player's hand on the board, and the director of what happens there.
///
/// It turns touches into selections and swaps. The model works out a whole move at once; each thing
/// that it announces on the way becomes one entry of the animation queue, and nobody can touch the
/// board until the last of them has played.
///
/// While there is a board on the screen, the container gives it.
class GameFieldMediator final : public Mediator, public IAnimatable {
public:
    explicit GameFieldMediator(Inject in);
    void init() override;

    Match3GameField& gameField() const { return *gameField_; }
    GameFieldView& view() const { return *view_; }
    AnimationQueue& animationQueue() const { return *queue_; }
    CommandAnimationFactory& animationFactory() const { return *factory_; }
    NextMoveHelper& nextMoveHelper() const { return *nextMoveHelper_; }

    /// The player moves what lies on `active` onto `target`. The two must be able to swap.
    void onCellsSwaped(GameCell& target, GameCell& active);

    GameCell* selectedCell() const { return selectedCell_; }
    /// Null for none.
    void setSelectedCell(GameCell* cell);

    /// Keeps the player's hands off the board until the handle is released.
    Ref<ISuspended> suspendUserInteraction(Object* owner) { return userLock_->suspend(owner); }
    bool userInteractionSuspended() const { return userLock_->triggerValue(); }

    /// Plays an animation in its turn; until it is over, the board can't be touched.
    void play(Ref<ICommand> animation, AnimationQueue::Callback onComplete = {});

    void advanceTime(double seconds) override;

protected:
    void onDestroy() override;

private:
    void listen();
    void alignFieldToCenter();

    // ---- The player.

    bool untouchable() const { return userInteractionSuspended() || view_->locked(); }
    void onCellTouched(GameCell& cell);
    void onCellMoved(GameCell& cell, double x, double y);
    void select(GameCell& cell);
    void trySwap(GameCell& target, GameCell& active);
    void fakeSwap(GameCell& target, GameCell& active);
    void onUserLockChanged();
    void clearNextMove();

    // ---- The model.

    void follow(const std::function<void()>& show);
    void onDestroyPlanApplied(const DestroyPlan& plan);
    void onComponentsCreated(const std::vector<Ref<GameComponent>>& components,
                             GameObjectCreatorType creator);
    void onComponentsCreatedByPlans(const std::vector<GameComponentCreationPlan>& plans);
    void onItemsCreated(const std::vector<GameItemCreationPlan>& plans);
    void createViews(const GameComponentCreationPlan& plan);
    void releaseDestroyed();

    void playSound(GameEventType event, std::optional<GameEventTargetType> target);

    Injector& injector_;
    Ref<GameFieldView> view_;
    Ref<Match3GameField> gameField_;
    Ref<AnimationQueue> queue_;
    Ref<CommandAnimationFactory> factory_;
    Ref<ActivePowerupSelector> activePowerup_;
    Ref<model::sound::ISoundSystem> sounds_;
    Match3Signals& signals_;
    Ref<NextMoveHelper> nextMoveHelper_;
    Ref<IReleasable> shake_;
    Ref<SuspendedTrigger> userLock_ = make<SuspendedTrigger>(true);
    GameCell* selectedCell_ = nullptr;
    /// Something that the model did couldn't be shown: once the board rests, it is drawn anew.
    bool lost_ = false;

    /// Seconds without a touch. The first hint after a move takes longer than the next ones.
    double inactivityTime_ = 0;
    bool firstHelp_ = true;
};

using IGameFieldView = GameFieldMediator;

}  // namespace view::games
