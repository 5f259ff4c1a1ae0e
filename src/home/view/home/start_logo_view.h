/*
 * Shows the game's name in a window and closes it by itself after a while. The view only describes
 * how the window comes, and the mediator decides when it goes. A touch may end it sooner.
 */
#pragma once

#include "platform/core/context.h"
#include "platform/core/time.h"
#include "screens/model/display/clounds.h"
#include "screens/view/effects/track_effects.h"
#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "screens/view/windows/window_roles.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_listener.h"

namespace view {

/// The game's name, which sinks down slowly over the home screen and rises again.
class StartLogoView final : public LayoutWindow,
                            public IWindowWithPresentationEffect,
                            public IWindowWithPresentationSound,
                            public IWindowWithColoredBackground,
                            public IWindowClosedOnTouch {
public:
    using LayoutWindow::LayoutWindow;

    Ref<IRectangleFitFromRatio> showEffect() override { return make<StartLogoFadeEffect>(); }
    // Stretches the usual time fourfold: 0.5 becomes 2.
    double getShowEffectDuration(double usual) const override { return 4 * usual; }
    std::string windowPresentationSoundName() const override { return {}; }
    bool enabledColoredBackgroundAlpha() const override { return false; }
};

/// Closes it when the player has seen it for two seconds.
class StartLogoMediator final : public Mediator {
public:
    explicit StartLogoMediator(Inject in) : view_(in), screens_(in), clouds_(in) {}

    void init() override {
        // The wait begins only when the home screen is active and the clouds are clear, whichever
        // comes later. Counted from init(), the two seconds could pass while the name is still
        // covered.
        onTriggered(this, allTrue(screens_->getTrigger("home"), clouds_->clearStatus()), [this] {
            Timers::once(this, 2000, CloseWindowWith(*view_, WindowResult::CLOSE));
        });
    }

private:
    Ref<StartLogoView> view_;
    Ref<IActiveScreenTriggerFabric> screens_;
    Ref<model::display::IClounds> clouds_;
};

}  // namespace view
