#pragma once

#include <optional>

#include "home/assets/ui/hidden_object.h"
#include "home/model/hidddenObject/hidden_objects.h"
#include "home/model/location/current_location.h"
#include "home/view/home/location/location_view.h"
#include "platform/display/clock.h"

namespace model::hidddenObject {

/// Shows a hidden object while somebody looks for it, and tells when the player has found it. It
/// hears every touch of the scene: what has grown over the object doesn't keep it from being found,
/// but a window or a button before the scene does.
class HiddenObjectMediator final : public Mediator {
public:
    explicit HiddenObjectMediator(Inject in)
        : object_(in), location_(in), scene_(in), resolver_(in), clicked_(in), clock_(in) {}
    void init() override;

protected:
    void onDestroy() override { object_->setVisible(true); }

private:
    void show(bool wanted);
    void touched(const Touch& touch);

    Ref<::assets::HiddenObject> object_;
    Ref<location::ICurrentLocation> location_;
    const Later<view::home::ICurrentLocationView> scene_;
    Ref<IHiddenObjectsResolver> resolver_;
    Ref<NtfHiddenObjectClicked> clicked_;
    Ref<Clock> clock_;

    bool wantedAtFirst_ = false;
    Slot touches_;
    /// Where the finger came down.
    std::optional<Point> start_;
};

}  // namespace model::hidddenObject
