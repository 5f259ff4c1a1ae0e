#pragma once

#include "view/games/animations/destroy/component_destroy_animation.h"

namespace view::games {

/// A rainbow flower or a chameleon takes the colour of the match beside it. One that has the colour
/// already flies to its goal, or fades when nobody wants it.
class TransformingByGameItemComponentDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override;
    void leave();
    void end();
};

}  // namespace view::games
