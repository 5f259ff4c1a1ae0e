#pragma once

#include "match3/components/game_component.h"
#include "match3/steps/pre_step_complete_action.h"

namespace match3 {

/// Travels down to an exit like a snail, but has only so many moves left: its level. When they are
/// spent it flies away and another one may come in its place.
class Caterpillar final : public GameComponent {
public:
    using GameComponent::GameComponent;
    void init() override;

    void applyDestroy(const DestroyNode& node, const DestroyTarget& target) override;

protected:
    void release() override;
};

/// Takes one move from each caterpillar that has been there since the move began.
class CaterpillarManager final : public IPreStepCompleteAction {
public:
    explicit CaterpillarManager(LevelScope& scope) : scope_(scope) {}
    void init() override;

    void register_(Caterpillar& caterpillar);
    void unregister(Caterpillar& caterpillar);

    int priority() const override { return 105; }
    void apply() override;
    void reset() override {}
    void release() override {}

private:
    LevelScope& scope_;
    Registry<Caterpillar> registered_;
    std::vector<Ref<Caterpillar>> thereSinceMoveBegan_;
};

using ICaterpillarManager = CaterpillarManager;

}  // namespace match3
