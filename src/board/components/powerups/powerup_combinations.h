#pragma once

#include "board/animations/animation_factory.h"
#include "match3/destroyer/destroy_plan.h"

namespace view::games {

/// The hit on one of two powerups that were swapped and do more together than each alone: the one
/// that the player moved shows the blast, the other only goes. Null for every other hit.
Ref<IAnimation> getCombinationDestroyAnimation(const DestroyNode& node, const DestroyTarget& target,
                                               GameCellView& cellView, IAnimationFactory& factory);

}  // namespace view::games
