/*
 * Adds the "ui_sun" figure to the sun container of a window once the mediator starts.
 */
#pragma once

#include "platform/core/context.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/view/windows/window_roles.h"

namespace view::bank {

/// Lets the sun turn behind what a window sells.
class SunAnimationWindowMediator final : public Mediator {
public:
    explicit SunAnimationWindowMediator(Inject in) : window_(in), figures_(in) {}

    void init() override {
        DisplayObject* sun = hold(figures_->getCharacter("ui_sun"))->displayObject();
        // The figure is only decoration, so it must not catch taps meant for the window's own
        // controls.
        sun->setTouchable(false);
        window_->sunContainer()->addChild(sun);
    }

private:
    Ref<ISunAnimationWindow> window_;
    Ref<model::displayAnimation::IDisplayAnimationsFactory> figures_;
};

}  // namespace view::bank
