#pragma once

#include "view/games/animations/destroy/component_destroy_animation.h"
#include "view/games/components/trails/frog_view.h"

namespace view::games {

/// The frog snaps at what is in its way.
class FrogDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override {
        viewAs<FrogView>().setState(FrogState::DESTROY_BLOCK, later([this] { report(); }));
    }
};

}  // namespace view::games
