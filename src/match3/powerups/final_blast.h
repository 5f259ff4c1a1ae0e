#pragma once

#include <span>

#include "match3/destroyer/destroy_plan.h"

namespace match3 {

class LevelScope;

/// The fireworks of a won level: every powerup that lies open goes off, the blenders first, each
/// one wave after the one before. Of those that were just `madeOfMoves` the first `paid` bring a
/// coin. All others do, too, and are counted.
Ref<DestroyPlan> planFinalBlast(LevelScope& level, std::span<const Ref<GameComponent>> madeOfMoves,
                                size_t paid);

}  // namespace match3
