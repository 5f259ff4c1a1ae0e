/*
 * Shows and hides an object by way of a shadow that stands in for it during the change. Each tick
 * advances the share and picks which of the two is seen: the target once it is fully in, the
 * shadow in between, neither when hidden. Release ends the ticks and takes the shadow away.
 */
#include "screens/utils/display/display_presentation.h"

#include "screens/view/effects/presentation_effects.h"

namespace utils {

DisplayPresentation::DisplayPresentation(Ref<DisplayObject> target, Ref<Clock> clock)
    : target_(std::move(target)),
      clock_(std::move(clock)),
      shadow_(make<DisplayObjectShadow>(target_)),
      share_(make<SmoothValue>(false, 0.5)),
      effect_(make<view::SlideFromTopWithRotation>(easing::easeInOutBack)) {
    shadow_->setIncludeInLayout(false);
    shadow_->setVisible(false);
}

void DisplayPresentation::init() {
    // The target needs its parent by now, as the shadow is added nowhere else.
    if (target_->parent()) target_->parent()->addChild(shadow_);
    clock_->addActive(this);
}

DisplayPresentation* DisplayPresentation::presentation(Ref<view::IPresentationEffect> effect) {
    effect_ = std::move(effect);
    return this;
}

bool DisplayPresentation::advanceTime(double seconds) {
    share_->advanceTime(seconds);
    // The share still runs on, but visibility is left alone.
    if (!effect_) return true;
    const bool moving = state() == SmoothValueState::TRANSITION;
    target_->setVisible(state() == SmoothValueState::ACTIVE);
    shadow_->setVisible(moving);
    if (moving) {
        shadow_->coverSource();
        effect_->apply(*target_, *shadow_, share_->position(), visible());
    }
    return true;
}

void DisplayPresentation::release() {
    clock_->removeActive(this);
    shadow_->removeFromParent(true);
}

}  // namespace utils
