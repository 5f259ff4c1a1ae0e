#pragma once

#include "board/animations/destroy/component_destroy_animation.h"
#include "board/components/game_component_view.h"

class Tween;

namespace view::games {

enum class BottleIceState : uint8_t { NOTACTIVATED, ACTIVATED };

/// A bottle of ice. It sparkles until it is cracked, and glows from then until it breaks.
class BottleIceView final : public TouchableGameComponentView {
public:
    using TouchableGameComponentView::TouchableGameComponentView;

    void setState(BottleIceState state);

    DisplayObject* getImageForLevel(int) const override { return nullptr; }
    void onDestroyAnimationAdded() override;
    void release() override;

private:
    void createImage(bool centred) override;
    void sparkle();
    void glow();
    /// The glow goes from how bright it is to `alpha`.
    Tween& fadeGlow(double alpha);

    Ref<BaseFrameClip> sparkles_;
    Ref<BoardImage> glow_;
};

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

    /// Two kinds of bottles can have sounds of their own; all others sound like the first of them.
    std::string soundTarget() const;
    bool smashed() const { return powerupsDestroyerTypes.has(node_.destroyerType); }
};

}  // namespace view::games
