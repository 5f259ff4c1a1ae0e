#pragma once

#include "screens/view/application/layer.h"
#include "screens/view/screen/screen_view.h"

namespace view {

/// Nothing at all, behind the clouds: stands between two screens.
class PreloaderScreenView final : public LayoutGroup, public IScreenView {
public:
    void init() override { fillParent(*this); }

    std::string screenName() const override { return "preloader"; }
    DisplayObject* screenRoot() override { return this; }
    Container* windowsContainer() override { return this; }
};

}  // namespace view
