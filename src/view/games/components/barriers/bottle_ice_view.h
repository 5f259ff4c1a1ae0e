#pragma once

#include "view/games/components/game_component_view.h"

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

}  // namespace view::games
