#pragma once

#include "match3/components/trails/game_object_trail.h"
#include "match3/steps/pre_step_complete_action.h"

namespace match3 {

/// A piece of the ants' road. Only the ants on it carry items; without one it is a wall.
class AntRoadPart final : public GameComponent {
public:
    using GameComponent::GameComponent;
    void init() override;
};

/// The rings on a board. A broken one is an error.
std::vector<Ref<GameObjectTrail>> findAntTrails(GameField& field);

/// One step of one trail, already done: all contents of its cells moved one cell on.
class AntTrailMovePlan final : public virtual Object {
public:
    explicit AntTrailMovePlan(const Ref<GameObjectTrail>& trail)
        : antTrail(trail), cycledSwapPlan(moveAlongTrail(trail->trailPartsCells())) {}

    const Ref<GameObjectTrail> antTrail;
    const CycledSwapPlan cycledSwapPlan;
};

/// Ants walk in rings, one cell a move, with the items that they carry. A ring stands still while
/// anything on it holds an item down.
class AntTrailManager final : public IPreStepCompleteAction {
public:
    explicit AntTrailManager(LevelScope& scope) : scope_(scope) {}
    void init() override;

    /// Null for a cell without a trail.
    const GameObjectTrailPart* getTrailPartForCell(const GameCell& cell) const;

    int priority() const override { return 90; }
    void apply() override;
    void reset() override {}
    void release() override {}

private:
    void onBoardReady();

    LevelScope& scope_;
    std::vector<Ref<GameObjectTrail>> trails_;
};

using IAntTrailManager = AntTrailManager;

}  // namespace match3
