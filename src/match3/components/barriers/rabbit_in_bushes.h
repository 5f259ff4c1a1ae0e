#pragma once

#include "match3/components/game_component.h"
#include "match3/core/registry.h"
#include "match3/destroyer/destroyer.h"
#include "match3/steps/pre_step_complete_action.h"

namespace match3 {

class DestroyPlan;

/// A bush of up to three layers. A rabbit may hide in it; who clears the last layer catches it.
class RabbitInBushes final : public GameComponent {
public:
    using GameComponent::GameComponent;
    void init() override;

    /// A cleared bush still tells it.
    bool hasHiddenRabbit() const { return params().hasHiddenRabbit; }

    /// The manager's hits let a rabbit in or out and cost no layer.
    void applyDestroy(const DestroyNode& node, const DestroyTarget& target) override;

protected:
    void release() override;
};

/// Hides the rabbits when the level starts. After each move the rabbits in thin bushes that were
/// left alone run to other bushes, as far as those touch each other.
class RabbitBushesManager final : public IPreStepCompleteAction {
public:
    explicit RabbitBushesManager(LevelScope& scope) : scope_(scope) {}
    void init() override;

    void register_(RabbitInBushes& bush);
    void unregister(RabbitInBushes& bush);

    /// Hides so many more rabbits, spread over the groups of bushes by their size. More rabbits
    /// than empty bushes are an error.
    void addAndHideRabbitsInStartGame(int count);

    int priority() const override { return 2000; }
    void apply() override;
    void reset() override;
    void release() override { reset(); }

private:
    /// Bushes that touch each other.
    using Region = std::vector<RabbitInBushes*>;
    std::vector<Region> continuousRegions() const;
    void rememberHits(const DestroyPlan& plan);

    LevelScope& scope_;
    Registry<RabbitInBushes> bushes_;
    /// Bushes that were hit in this move. Their rabbits duck and stay until the next one.
    Registry<RabbitInBushes> hit_;
};

}  // namespace match3
