#pragma once

#include <map>

#include "home/model/location/location_status.h"

namespace model::settings {
class ILocalSettings;
}

namespace model::location {

class NtfLocationChanged final : public Notice<const Ref<LocationAsset>&> {};

/// The place that the player is in, which the device remembers, and how far he is with each of the
/// others. Tells of "location".
class CurrentLocation final : public ObservableObject {
public:
    explicit CurrentLocation(Inject in);
    void init() override;

    const Ref<LocationAsset>& location() const { return location_; }
    /// Whether it is opened or not.
    void setLocation(const Ref<LocationAsset>& location);
    Ref<ILocationStatus> getStatus(const Ref<LocationAsset>& location);

    const PropertyTable* properties() const override;

protected:
    void onDestroy() override;

private:
    Injector& injector_;
    Ref<LocationAssetsList> locations_;
    Ref<settings::ILocalSettings> settings_;
    Ref<ILogger> logger_;
    Ref<NtfLocationChanged> locationChanged_;

    Ref<LocationAsset> location_;
    std::map<const LocationAsset*, Ref<ILocationStatus>> statuses_;
};
using ICurrentLocation = CurrentLocation;

class LocationConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::location
