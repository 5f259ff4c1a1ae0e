#pragma once

#include "board/animations/destroy/component_destroy_animation.h"
#include "board/components/game_component_view.h"

namespace view::games {

/// Grass of one or two layers. What it hides peeps through each of them.
class GroundView final : public MultilevelGameComponentView {
public:
    using MultilevelGameComponentView::MultilevelGameComponentView;

private:
    bool showsLowerLayers() const override { return true; }
};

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
