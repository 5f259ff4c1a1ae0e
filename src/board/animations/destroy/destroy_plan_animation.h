#pragma once

#include "board/animations/wave_animation.h"

namespace view::games {

/// Replays a destroy plan wave by wave: items burst, board objects break in their own ways, and
/// what a wave creates appears with it. It reads the plan, and finds the views, while it is made.
class DefaultDestroyPlanAnimation : public WaveAnimation {
public:
    DefaultDestroyPlanAnimation(const DestroyPlan& plan, IAnimationFactory& factory);
};

/// The frog bites only when all its food has reached it.
class FrogDestroyPlanAnimation final : public DefaultDestroyPlanAnimation {
public:
    /// Food that is on its way holds the factory's trigger of this name.
    static constexpr const char* DESTROY_SUSPENDED_TRIGGER_KEY = "frog_destroy_suspended";

    FrogDestroyPlanAnimation(const DestroyPlan& plan, IAnimationFactory& factory);

    void start(Completed onComplete = {}) override;

private:
    Ref<ITrigger> fed_;
};

/// Lets all that one hit does to its cell play together with the rest of a group.
void addHit(const DestroyNode& node, ParallelAnimation& group, IAnimationFactory& factory);

}  // namespace view::games
