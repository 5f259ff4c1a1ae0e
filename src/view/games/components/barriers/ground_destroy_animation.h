#pragma once

#include "view/games/animations/destroy/component_destroy_animation.h"

namespace view::games {

/// A layer of grass is torn up. A seed that lay under the last one flies to its goal.
class GroundDestroyAnimation final : public MultilevelComponentDestroyAnimation {
public:
    using MultilevelComponentDestroyAnimation::MultilevelComponentDestroyAnimation;

private:
    Container& animationContainer() const override { return *factory_.layers().screenTop; }

    void beforeStart() override {
        dispatchEvent();
        const HiddenObjectType hidden = component().params().hiddenObjectType;
        if (target_.targetComponentDestroyed() && hidden == HiddenObjectType::SEED) {
            flyToGoal(std::string(nameOf(hidden)));
        }
    }
};

}  // namespace view::games
