#pragma once

#include "board/powerups/powerup_view_animation_manager.h"

namespace view::games {

/// The hammer hovers while it is armed, swings down on its cell, and flies back in from the side.
class HammerViewAnimationManager final : public PowerupViewAnimationManager {
public:
    HammerViewAnimationManager(PowerupView& tab, IAnimationFactory& factory)
        : PowerupViewAnimationManager(
              tab, factory, {"ui_anim_hammer_", 36, {110, 45}, GameEventTargetType::HAMMER, 1}) {}

private:
    Ref<IAnimation> getSelectAnimation() override;
    Ref<IAnimation> getUnselectAnimation() override;
    Ref<IAnimation> getFlyAnimation(const Point& target, double seconds) override;
    Ref<IAnimation> getReturnAnimation(const Point& target) override;

    Ref<IAnimation> glideTo(const Point& place, double seconds);
};

/// The super hammer leaps to its cell and bursts into a cross of lightning; a new one pops up in
/// the tab.
class SuperHammerViewAnimationManager final : public PowerupViewAnimationManager {
public:
    SuperHammerViewAnimationManager(PowerupView& tab, IAnimationFactory& factory)
        : PowerupViewAnimationManager(
              tab, factory,
              {"ui_anim_super_hammer_", 8, {80, 90}, GameEventTargetType::SUPER_HAMMER, 1.5}) {}

private:
    Ref<IAnimation> getFlyAnimation(const Point& target, double seconds) override;
    Ref<IAnimation> getReturnAnimation(const Point& target) override;
};

}  // namespace view::games
