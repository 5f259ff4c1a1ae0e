#pragma once

#include "screens/view/windows/window_roles.h"

namespace view {

/// The window of a place that isn't open yet.
class LockedLocationWindowView final : public LayoutWindow {
public:
    using LayoutWindow::LayoutWindow;
};

}  // namespace view
