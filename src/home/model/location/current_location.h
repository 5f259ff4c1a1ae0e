#pragma once

#include <map>

#include "home/model/location/location_status.h"
#include "home/model/locationStats/location_power.h"
#include "social/model/friends/friends.h"
#include "social/model/social/owner.h"

namespace model::settings {
class ILocalSettings;
}

namespace model::location {

class CurrentLocation;

/// A place with all that belongs to it.
class Location final : public virtual Object {
public:
    Location(Inject in, Ref<LocationAsset> asset) : world_(in), asset_(std::move(asset)) {}

    const Ref<LocationAsset>& asset() const { return asset_; }
    Ref<ILocationStatus> status() const;
    Ref<ILocationPower> power() const;

private:
    const Later<CurrentLocation> world_;
    const Ref<LocationAsset> asset_;
};
using ILocation = Location;

/// The place that the player is in, which the device remembers, and the way to what belongs to each
/// of them. Tells of "location".
class CurrentLocation final : public ObservableObject {
public:
    explicit CurrentLocation(Inject in);
    void init() override;

    const Ref<LocationAsset>& location() const { return location_; }
    /// Takes the player to a place, whether it is opened or not.
    void setLocation(const Ref<LocationAsset>& location);
    /// The same in the player's own world: a visit ends.
    void goHome(const Ref<LocationAsset>& location);
    /// Whose home is shown: the player's own, or a friend's.
    social::Owner* owner() const;

    Ref<ILocation> getActiveLocation() { return getLocation(location_); }
    /// These are made when somebody first asks for them.
    Ref<ILocation> getLocation(const Ref<LocationAsset>& location);
    Ref<ILocationStatus> getStatus(const Ref<LocationAsset>& location);
    Ref<ILocationPower> getPower(const Ref<LocationAsset>& location);

    const PropertyTable* properties() const override;

protected:
    void onDestroy() override;

private:
    struct Belongings {
        Ref<ILocation> instance;
        Ref<ILocationStatus> status;
        Ref<ILocationPower> power;
    };

    Injector& injector_;
    Ref<LocationAssetsList> locations_;
    Ref<settings::ILocalSettings> settings_;
    Ref<ILogger> logger_;
    Ref<friends::IFriends> friends_;
    Ref<NtfLocationChanged> locationChanged_;

    Ref<LocationAsset> location_;
    std::map<const LocationAsset*, Belongings> belongings_;
};
using ICurrentLocation = CurrentLocation;

}  // namespace model::location
