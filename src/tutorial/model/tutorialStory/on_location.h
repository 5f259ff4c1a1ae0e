#pragma once

#include "home/model/location/current_location.h"
#include "home/model/location/location_signals.h"
#include "tutorial/model/tutorial/tutorial_conditions.h"

namespace model::tutorial {

/// The player is at home, in this place.
class OnLocation final : public TutorialCondition {
public:
    OnLocation(Inject in, const std::string& location)
        : opened_(in),
          view_(in),
          current_(in),
          location_(in.get<location::LocationAssetsList>()->getAsset(location)) {}

    void register_() override {
        follow(opened_->add(this, [this] { raise(); }));
    }
    bool check() override {
        const view::IScreenView* screen = view_->activeScreen();
        return screen && screen->screenName() == "home" && current_->location() == location_;
    }

private:
    const Ref<location::NtfLocationWorldViewOpened> opened_;
    const Ref<view::IApplicationView> view_;
    const Ref<location::ICurrentLocation> current_;
    const Ref<location::LocationAsset> location_;
};

}  // namespace model::tutorial
