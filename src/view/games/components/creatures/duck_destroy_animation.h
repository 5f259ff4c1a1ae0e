#pragma once

#include "view/games/animations/destroy/component_destroy_animation.h"
#include "view/games/components/creatures/duck_view.h"

namespace view::games {

/// The water has reached a duck: it drinks and dives, and the board waits for that.
class DuckDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

    void init() override { viewAs<DuckView>().stopDefaultAnimationNextPlay(); }

private:
    void play() override {
        holdRelease();
        viewAs<DuckView>().setState(DuckState::DRUNK, later([this] { gone(); }));
    }

    void gone() {
        if (factory_.goalWants(componentName())) countForGoal(componentName());
        report();
        liftHold();
    }
};

}  // namespace view::games
