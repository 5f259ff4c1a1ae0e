#pragma once

#include "home/model/location/location_assets.h"
#include "screens/view/windows/offer_handle.h"

namespace model::location {

/// Shows a place that isn't open yet: what it takes to get there, or how long to wait. One window
/// at a time.
class LockedLocationWindow final : public virtual Object {
public:
    explicit LockedLocationWindow(Inject in) : injector_(in.injector()) {}
    void display(const Ref<LocationAsset>& location);

private:
    Injector& injector_;
    Ref<view::IOfferHandle> shown_;
};
using ILockedLocationWindow = LockedLocationWindow;

/// Explains what power is for, in three pictures and a few lines. Who has enough of it is told what
/// else the next place needs.
class PowerTutorialWindow final : public virtual Object {
public:
    explicit PowerTutorialWindow(Inject in) : injector_(in.injector()) {}
    Ref<view::IOfferHandle> display();

private:
    /// The dialog that says how far the player is with the next place.
    std::string answer() const;

    Injector& injector_;
};
using IPowerTutorialWindow = PowerTutorialWindow;

}  // namespace model::location
