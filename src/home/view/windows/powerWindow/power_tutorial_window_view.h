#pragma once

#include "platform/display/clock.h"
#include "screens/view/windows/window_roles.h"
#include "ui/dialog_power_tutorial_part.h"

namespace view {

/// Decor gives power, and power wakes new places: three pictures that pop up one after another.
class PowerTutorialWindowView final : public LayoutWindow, public IWindowWithPresentationSound {
public:
    PowerTutorialWindowView(const Ref<ui::dialog_power_tutorial_part>& layout, Ref<Clock> clock)
        : LayoutWindow(layout), layout_(*layout), clock_(std::move(clock)) {}
    void init() override;

    std::string windowPresentationSoundName() const override { return {}; }

private:
    ui::dialog_power_tutorial_part& layout_;
    const Ref<Clock> clock_;
};

}  // namespace view
