#pragma once

#include "match3/core/progress.h"
#include "match3/refill/components_creation_by_magic.h"

namespace match3 {

class DestroyPlan;

/// Snails and caterpillars travel down the board with the items until they stand on an exit, where
/// they leave. The counter sees them off and asks the goal for the next one: once for each, as soon
/// as it is two rows above its exit, so that the next can come in while it is about to leave.
class MovingDownGameComponentsCounter final : public IComponentsCreationByMAGicRequiring,
                                              public IInLevelProgress {
public:
    explicit MovingDownGameComponentsCounter(LevelScope& scope) : scope_(scope) {}
    void init() override;

    /// Active exactly when there is such an object on the board.
    void activateIfNeed();
    bool active() const override { return active_; }
    void setActive(bool active) override;

    /// One plan for each object that stands on its exit, and announces that it leaves.
    std::vector<Ref<DestroyPlan>> getComponentsMovingDownCompletedDestroyPlans();
    /// The same as one plan, or null.
    Ref<DestroyPlan> getMergedDestroyPlan();

    std::vector<Ref<GameComponentByMAGicCreationHelper>> getComponentsToCreateList() override;
    void setComponentCreated(const GameComponentByMAGicCreationHelper& request) override;

    void saveProgress(ProgressWriter& out) const override;
    void loadProgress(ProgressReader& in) override;

private:
    void rememberStart();
    void requestNext(const GameComponent& component);

    LevelScope& scope_;
    bool active_ = false;
    /// Snails and caterpillars whose successors have been asked for.
    Registry<GameComponent> notified_;
    /// A snail or caterpillar that began the level close to its exit, and on which cell. Its
    /// successor is asked for only once it has left that row.
    struct AtStart {
        Ref<GameComponent> component;
        GameCell* cell;
    };
    std::vector<AtStart> ignored_;
    Registry<GameComponentByMAGicCreationHelper> requests_;
};

using IMovingDownGameComponentsCounter = MovingDownGameComponentsCounter;

}  // namespace match3
