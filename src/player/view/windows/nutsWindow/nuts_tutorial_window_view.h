#pragma once

#include "platform/display/clock.h"
#include "screens/view/windows/window_roles.h"

namespace ui {
class dialog_nuts_tutorial_part;
}

namespace view {

/// A basket of nuts, and around it the four ways to fill it. They pop in one after another.
class NutsTutorialWindowView final : public LayoutWindow, public IWindowWithPresentationSound {
public:
    NutsTutorialWindowView(const Ref<ui::dialog_nuts_tutorial_part>& layout, Ref<Clock> clock);
    void init() override;

    std::string windowPresentationSoundName() const override { return {}; }

private:
    ui::dialog_nuts_tutorial_part& layout_;
    const Ref<Clock> clock_;
};

}  // namespace view
