#pragma once

#include "platform/controls/layout_group.h"
#include "view/screen_view.h"

namespace view {

/// Nothing at all, behind the clouds: stands between two screens.
class PreloaderScreenView final : public LayoutGroup, public IScreenView {
public:
    std::string screenName() const override { return "preloader"; }
    DisplayObject* screenRoot() override { return this; }
    Container* windowsContainer() override { return this; }
};

}  // namespace view
