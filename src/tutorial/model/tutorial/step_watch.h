#pragma once

#include <functional>

#include "screens/model/display/clounds.h"
#include "screens/model/tutorial/tutorial.h"
#include "screens/view/application/application_view.h"
#include "tutorial/model/tutorialArrow/tutorial_arrow.h"

namespace model::tutorial {

/// Sees to it that the player can always go on: while a step waits for a touch on what it marks,
/// that must be there, and a finger must reach it. After four seconds without, the step has lost
/// its way. It waits while he is in the settings.
class StepWatch final : public virtual Object {
public:
    StepWatch(Inject in, ITutorial& tutorial, std::function<void()> onLost);
    void init() override;

private:
    void look();
    bool anythingToTouch(const ITutorialLock& lock) const;

    ITutorial& tutorial_;
    const std::function<void()> onLost_;
    const Later<view::IApplicationView> view_;
    const Later<display::IClounds> clouds_;
    const Later<tutorialArrow::ITutorialArrow> arrows_;
    Ref<ISuspended> timer_;
    int looksInVain_ = 0;
};

}  // namespace model::tutorial
