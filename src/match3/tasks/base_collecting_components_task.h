#pragma once

#include "match3/destroyer/destroy_plan.h"
#include "match3/field/game_cell.h"
#include "match3/tasks/game_task.h"

namespace match3 {

/// How many hits an object takes before it is gone.
int weightOf(const GameComponent& component);

/// Whether the swap neighbours of a cell have one for which `accepts` holds.
template <class Accepts>
bool anyNeighbor(const GameCell& cell, Accepts&& accepts) {
    for (const GameCell* each : cell.getAllNeighborCells(true, true)) {
        if (accepts(*each)) return true;
    }
    return false;
}

/// Calls `take` with each hit that counts for goals. What energy, bonuses and growing barriers
/// replace was not won by the player.
template <class Take>
void forEachCountedNode(const DestroyPlan& plan, Take&& take) {
    if (ignoreDestruction(plan.destroyerType)) return;
    for (const DestroyWave& wave : plan.waves) {
        for (const DestroyNode& node : wave.nodes) {
            if (!ignoreDestruction(node.destroyerType)) take(node);
        }
    }
}

/// A goal about board objects of one kind. It knows how much still covers them.
class BaseCollectingComponentsTask : public GameTask {
protected:
    BaseCollectingComponentsTask(const GameTaskAsset& asset, LevelScope& scope,
                                 GameComponentType collecting)
        : GameTask(asset, scope), collecting_(collecting) {}

    GameComponentType collectingType() const { return collecting_; }
    /// Whether the goal is about this object of its kind.
    virtual bool isComponentCorrectForCollecting(const GameComponent&) const { return true; }
    /// What an object adds to the goal's total once nothing covers it, and how many hits it takes.
    struct Share {
        int units;
        int hits;
    };
    virtual Share shareOf(const GameComponent& component) const;

    /// The share that is done, when every hit on the objects and on what covers them counts.
    /// `left` objects are still to be collected; those that the board doesn't hold yet will come.
    double getPreciseProgress(double total, int left, int unitsOfEach = 1) const;

private:
    const GameComponentType collecting_;
};

}  // namespace match3
