/*
 * Holds a tutorial step back until the wanted location is the current one and its view exists; the
 * signal that a location view has opened makes the condition be looked at again.
 */
#pragma once

#include "home/model/location/current_location.h"
#include "home/model/location/location_signals.h"
#include "home/view/home/location/location_view.h"
#include "tutorial/model/tutorial/tutorial_conditions.h"

namespace model::tutorial {

/// The player is at home, in this place, and its scene is there.
class OnLocation final : public TutorialCondition {
public:
    OnLocation(Inject in, const std::string& location)
        : injector_(in.injector()),
          opened_(in),
          current_(in),
          location_(in.get<location::LocationAssetsList>()->getAsset(location)) {}

    void register_() override {
        follow(opened_->add(this, [this] { raise(); }));
    }
    bool check() override {
        // Both parts are needed: the current location can be the right one while its view is not
        // there yet, and steps work on that view.
        return injector_.has<view::home::ICurrentLocationView>() &&
               current_->location() == location_;
    }

private:
    Injector& injector_;
    const Ref<location::NtfLocationWorldViewOpened> opened_;
    const Ref<location::ICurrentLocation> current_;
    const Ref<location::LocationAsset> location_;
};

}  // namespace model::tutorial
