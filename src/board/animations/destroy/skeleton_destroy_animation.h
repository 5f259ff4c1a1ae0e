#pragma once

#include "board/animations/destroy/component_destroy_animation.h"

namespace view::games {

/// A hit that the object's own skeleton shows, above the board.
class SkeletonDestroyAnimation : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

protected:
    /// The queue goes on at the animation's event "onDestroy", the release waits for its end.
    void explode(const std::string& animation);
};

}  // namespace view::games
