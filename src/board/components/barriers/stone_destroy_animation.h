#pragma once

#include "board/animations/destroy/component_destroy_animation.h"

namespace view::games {

/// A stone crumbles; what is left of it at last flies to its goal.
class StoneDestroyAnimation final : public MultilevelComponentDestroyAnimation {
public:
    using MultilevelComponentDestroyAnimation::MultilevelComponentDestroyAnimation;

private:
    Container& animationContainer() const override { return *factory_.layers().screenTop; }

    void beforeStart() override {
        dispatchEvent();
        if (hitCounts()) flyToGoal(componentName());
    }
};

}  // namespace view::games
