#pragma once

#include "match3/components/game_component.h"
#include "match3/core/registry.h"
#include "match3/steps/pre_step_complete_action.h"
#include "match3/swaper/swap_plan.h"

namespace match3 {

/// A clover turns the cells around it by a quarter after each move: the ring of its eight
/// neighbours, a large one also the ring around that. Nothing ever happens to the clover itself.
class Clover final : public GameComponent {
public:
    using GameComponent::GameComponent;
    void init() override;

    CloverType cloverType() const { return params().cloverType; }

protected:
    void release() override;
};

/// One turn of a clover. A ring in which something is stuck stays as it is.
class CloverPlan final : public virtual Object {
public:
    explicit CloverPlan(Clover& clover);

    const Clover& clover() const { return *clover_; }
    GameCell& cloverCenter() const { return *center_; }
    /// Each takes the contents of four cells around, the inner ring's first.
    const std::vector<CycledSwapPlan>& cycledSwapPlans() const { return cycles_; }
    bool isEmpty() const { return cycles_.empty(); }
    void apply();

    // ---- The cells that a clover of a level needs around it, for the level editor ----

    static std::vector<GameCell*> getCellsInCloverRadius(const GameCell& center, int level);
    /// How many these are when none is beyond the edge.
    static int getDefaultCellsCountInCloverRadius(int level);
    /// Whether it is one of them, or the clover's own.
    static bool isCellInCloverRadius(const GameCell& center, int level, const GameCell& cell);

private:
    Ref<Clover> clover_;
    GameCell* center_;
    std::vector<CycledSwapPlan> cycles_;
};

/// Turns all clovers of the level, one after another.
class CloverManager final : public IPreStepCompleteAction {
public:
    explicit CloverManager(LevelScope& scope) : scope_(scope) {}

    void register_(Clover& clover);
    void unregister(Clover& clover) { clovers_.remove(clover); }

    int priority() const override { return 100; }
    void apply() override;
    void reset() override { clovers_.clear(); }
    void release() override { reset(); }

private:
    LevelScope& scope_;
    Registry<Clover> clovers_;
};

}  // namespace match3
