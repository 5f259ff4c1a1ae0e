/*
 * Plays the withering of ivy in the container of the bottom components, and settles both the goal
 * and the end of the animation in report().
 */
#pragma once

#include "view/games/animations/destroy/component_destroy_animation.h"
#include "view/games/field/game_field_view.h"

namespace view::games {

/// Ivy withers where it grew: under the items.
class IvyDestroyAnimation final : public MultilevelComponentDestroyAnimation {
public:
    using MultilevelComponentDestroyAnimation::MultilevelComponentDestroyAnimation;

private:
    Container& animationContainer() const override {
        return factory_.board().bottomComponentsContainer();
    }

    void report() override {
        // The goal is counted before complete() ends the animation.
        countForGoal(componentName());
        complete();
    }
};

}  // namespace view::games
