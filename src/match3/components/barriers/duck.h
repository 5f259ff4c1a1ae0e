#pragma once

#include "match3/components/game_component.h"
#include "match3/core/registry.h"
#include "match3/steps/pre_step_complete_action.h"

namespace match3 {

class DestroyPlan;
struct DestroyWave;

/// A duck waits on its cell for water. When some comes in beside it, the duck drinks and leaves.
class Duck final : public GameComponent {
public:
    using GameComponent::GameComponent;
    void init() override;

protected:
    void release() override;
};

/// Leads new water on to the ducks beside it, one wave later, and sees them off as soon as the
/// board is stable.
class DuckManager final : public IPreStepCompleteAction {
public:
    explicit DuckManager(LevelScope& scope) : scope_(scope) {}
    void init() override;

    void register_(Duck& duck);
    void unregister(Duck& duck) { drank_.remove(duck); }

    int priority() const override { return 900; }
    void apply() override { seeOff(); }
    void reset() override { drank_.clear(); }
    void release() override { reset(); }

private:
    void letDrink(DestroyPlan& plan);
    std::vector<GameCell*> cellsOfDucksBeside(const DestroyWave& wave);
    void seeOff();

    LevelScope& scope_;
    Registry<GameComponent> drank_;
};

}  // namespace match3
