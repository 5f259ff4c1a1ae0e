#pragma once

#include "screens/view/windows/window_roles.h"

namespace view {

/// The window that explains power.
class PowerTutorialWindowView final : public LayoutWindow, public IWindowWithPresentationSound {
public:
    using LayoutWindow::LayoutWindow;
    std::string windowPresentationSoundName() const override { return {}; }
};

}  // namespace view
