#pragma once

#include "model/games/destroyer/destroy_plan.h"
#include "view/games/animations/animation_factory.h"

namespace view::games {

/// The hit on one of two powerups that were swapped and do more together than each alone: the one
/// that the player moved shows the blast, the other only goes. Null for every other hit.
Ref<IAnimation> getCombinationDestroyAnimation(const DestroyNode& node, const DestroyTarget& target,
                                               GameCellView& cellView, IAnimationFactory& factory);

}  // namespace view::games
