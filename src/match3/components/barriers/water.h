#pragma once

#include "match3/components/game_component.h"
#include "match3/creators/game_object_creator_type.h"

namespace match3 {

class DestroyPlan;
struct DestroyWave;

/// Water lies under the items. Nothing destroys it, and a match or a blast that begins on it
/// carries it along.
class Water final : public GameComponent {
public:
    using GameComponent::GameComponent;
    void init() override;

    /// Where the next cell holds water, too; views draw the shore by it.
    DirectionTypes allWithWaterDirections() const;
};

/// Lets water flow. A match with one cell on open water, a powerup that goes off on water and a
/// booster that strikes it bring water into every cell that they empty.
class WaterManager final : public virtual Object {
public:
    explicit WaterManager(LevelScope& scope) : scope_(scope) {}
    void init() override;

    // ---- What the goal of filling the board wants to know ----

    int canCreateWaterCellsCount() const;
    /// Whether water can come into the cell, now or once its contents are gone.
    static bool canCreateWaterInCell(const GameCell& cell);
    /// Whether something lies there that has to go first.
    static bool isCellBlockedForCreatingWater(const GameCell& cell);

    /// New water in the cells, along with whatever else the wave creates.
    static void addWater(DestroyWave& wave, const std::vector<GameCell*>& cells,
                         GameObjectCreatorType by);

private:
    void spread(DestroyPlan& plan);

    LevelScope& scope_;
};

}  // namespace match3
