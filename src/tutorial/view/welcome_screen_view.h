#pragma once

#include "screens/view/application/layer.h"
#include "screens/view/screen/screen_view.h"
#include "services/model/assets/resource_item.h"

namespace view {

/// The empty screen on which the tutorial plays the intro video.
class WelcomeScreenView final : public LayoutGroup, public IScreenView {
public:
    explicit WelcomeScreenView(Ref<model::IRawResourceItem> video) : video_(std::move(video)) {}
    void init() override { fillParent(*this); }

    /// It has no data when the build has no video.
    const Ref<model::IRawResourceItem>& videoResource() const { return video_; }

    std::string screenName() const override { return "welcome"; }
    DisplayObject* screenRoot() override { return this; }
    Container* windowsContainer() override { return this; }

private:
    const Ref<model::IRawResourceItem> video_;
};

}  // namespace view
