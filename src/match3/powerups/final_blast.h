#pragma once

#include <span>

#include "match3/destroyer/destroy_plan.h"

namespace match3 {

class LevelScope;

/// The fireworks of a won level: every powerup that lies open goes off, the blenders first, each
/// one wave after the one before. Those that weren't just `madeOfMoves` are counted, to be paid
/// like moves.
Ref<DestroyPlan> planFinalBlast(LevelScope& level, std::span<const Ref<GameComponent>> madeOfMoves);

}  // namespace match3
