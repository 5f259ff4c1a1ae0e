#pragma once

#include <span>

#include "board/animations/animation_factory.h"
#include "match3/destroyer/destroy_plan.h"

// A blender at work. Like all animations of plans, these find their views while they are made.

namespace view::games {

/// Swapped with an item: one bolt after another strikes all of that colour, then everything bursts.
class BlenderItemDestroyAnimation final : public SerialAnimation {
public:
    BlenderItemDestroyAnimation(const DestroyPlan& plan, IAnimationFactory& factory);
};

/// Swapped with a thunderbolt: each bolt turns what it strikes into a thunderbolt. Those fire
/// later, in plans of their own.
class BlenderThunderboltDestroyAnimation final : public SerialAnimation {
public:
    BlenderThunderboltDestroyAnimation(const DestroyPlan& plan, IAnimationFactory& factory);
};

/// Set off by something else: all bolts flash at once, and a moment later it bursts together with
/// what they struck.
class BlenderItemImmediateDestroyAnimation final : public ParallelAnimation {
public:
    /// The hit on the blender, then its own hits.
    BlenderItemImmediateDestroyAnimation(std::span<const DestroyNode> nodes,
                                         IAnimationFactory& factory);

    /// How many of the nodes, from the first one on, belong to a blender that was set off like
    /// this. Mostly none.
    static size_t nodesTaken(std::span<const DestroyNode> nodes);
};

}  // namespace view::games
