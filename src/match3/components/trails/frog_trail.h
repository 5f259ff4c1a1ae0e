#pragma once

#include "match3/components/trails/game_object_trail.h"
#include "match3/core/progress.h"
#include "match3/refill/components_creation_by_magic.h"
#include "match3/steps/pre_step_complete_action.h"

namespace match3 {

class DestroyPlan;

/// The frog. Hits on it show that it bites, and never hurt it.
class Frog final : public TrailMovingGameObject {
public:
    using TrailMovingGameObject::TrailMovingGameObject;
    void applyDestroy(const DestroyNode&, const DestroyTarget&) override {}
};

/// A piece of the frog's road. Items lie and fall on it as anywhere else.
class FrogRoadPart final : public GameComponent {
public:
    using GameComponent::GameComponent;
    void init() override;
};

/// The frog's way on a board, or null. A broken one and a second one are errors.
Ref<GameObjectTrail> findFrogTrail(GameField& field);

/// The frog goes one step along its road for each frog food that is destroyed, at the end of the
/// move or right after a booster. What is in its way it bites, which costs the step. For each food
/// eaten a new one comes in with the refill, until the frog is home.
class FrogTrailManager final : public IPreStepCompleteAction,
                               public IComponentsCreationByMAGicRequiring,
                               public IInLevelProgress {
public:
    explicit FrogTrailManager(LevelScope& scope) : scope_(scope) {}
    void init() override;

    /// From the frog's first cell to its finish. Null until the level has started.
    const GameObjectTrail* frogTrail() const { return trail_.get(); }
    /// The frog itself.
    TrailMovingGameObject* trailMovingGameObject() const;
    /// Null for a cell off the trail.
    const GameObjectTrailPart* getTrailPartForCell(const GameCell& cell) const;
    /// The cells that the frog has before it, in order.
    std::vector<GameCell*> getTrailCellsNeedMoveOn() const;
    bool isCellFrogNeedMoveOn(const GameCell& cell) const;

    /// False once the frog is home. The goal sets it again when the bot goes back to before that.
    bool active() const override { return active_; }
    void setActive(bool active) override;

    int priority() const override { return 1000; }
    void apply() override;
    void reset() override {}
    void release() override {}

    std::vector<Ref<GameComponentByMAGicCreationHelper>> getComponentsToCreateList() override {
        return requests_.copy();
    }
    void setComponentCreated(const GameComponentByMAGicCreationHelper& request) override {
        requests_.remove(request);
    }

    void saveProgress(ProgressWriter& out) const override;
    void loadProgress(ProgressReader& in) override;

private:
    void onBoardReady();
    void countFood(const DestroyPlan& plan);
    void requestFood();
    void bite(GameCell& from, GameCell& victim);
    void jump(GameCell& from, GameCell& to, bool home);

    LevelScope& scope_;
    bool active_ = true;
    Ref<GameObjectTrail> trail_;
    /// Steps that it has earned and not taken yet.
    int frogFoodDestroyedCount_ = 0;
    /// A booster has destroyed something. No move completes after that, so the frog goes as soon as
    /// the board is stable.
    bool actsOnStableBoard_ = false;
    Registry<GameComponentByMAGicCreationHelper> requests_;
};

using IFrogTrailManager = FrogTrailManager;

}  // namespace match3
