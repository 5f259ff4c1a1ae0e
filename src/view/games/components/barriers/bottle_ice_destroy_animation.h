#pragma once

#include "view/games/animations/destroy/component_destroy_animation.h"

namespace view::games {

/// A hit cracks a bottle of ice. A hammer smashes it; left to itself it bursts, and frost runs out
/// as far as its ice will reach.
class BottleIceDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override;
    Ref<IAnimation> createDestroyAnimation() override;
    void beforeStart() override;
    void dispatchEvent() override;

    bool smashed() const { return powerupsDestroyerTypes.has(node_.destroyerType); }
};

}  // namespace view::games
