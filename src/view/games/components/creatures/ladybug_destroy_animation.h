#pragma once

#include "view/games/animations/destroy/component_destroy_animation.h"

namespace view::games {

/// A ladybug wakes up. When the last one has, all fly off together, and the move goes on under
/// them.
class LadybugDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override;
    void takeOff();
};

}  // namespace view::games
