/*
 * Holds the place the player is in and hands out the status, power and Location object of a place.
 * setLocation() stores, announces and saves a change; init() goes through it with the remembered
 * place. The getters fill belongings_ on first request, and Location reaches its status and power
 * through them, so callers share the same objects.
 */
#include "home/model/location/current_location.h"

#include "services/model/settings/local_settings.h"

namespace model::location {
namespace {

constexpr const char* CURRENT_LOCATION = "currentLocation";

}  // namespace

Ref<ILocationStatus> Location::status() const {
    return world_->getStatus(asset_);
}

Ref<ILocationPower> Location::power() const {
    return world_->getPower(asset_);
}

CurrentLocation::CurrentLocation(Inject in)
    : injector_(in.injector()),
      locations_(in),
      settings_(in),
      logger_(in),
      friends_(in),
      locationChanged_(in) {}

void CurrentLocation::init() {
    if (locations_->empty()) throw DataError("location.xml has no location");
    const Ref<LocationAsset>& first = locations_->list().front();
    // The first place serves both when no name was saved and when the saved one isn't in the list.
    // The check above guarantees that it exists.
    const std::string name = settings_->readStringDef(CURRENT_LOCATION, first->name());
    const bool known = locations_->hasAsset(name);
    if (!known) logger_->warn("Not found {0}", {name});
    setLocation(known ? locations_->getAsset(name) : first);
}

void CurrentLocation::setLocation(const Ref<LocationAsset>& location) {
    if (location == location_) return;
    // Set before the notifications, so that listeners who ask for location() get the new place.
    location_ = location;
    notify("location", location);
    settings_->writeString(CURRENT_LOCATION, location->name());
    locationChanged_->call(location);
}

void CurrentLocation::goHome(const Ref<LocationAsset>& location) {
    // The place changes first, so during a visit listeners to that change still get FRIEND from
    // owner().
    setLocation(location);
    friends_->setCurrentFriend(nullptr);
}

social::Owner* CurrentLocation::owner() const {
    return friends_->currentFriend() ? social::Owner::FRIEND : social::Owner::MY;
}

Ref<ILocation> CurrentLocation::getLocation(const Ref<LocationAsset>& location) {
    Ref<ILocation>& instance = belongings_[location.get()].instance;
    if (!instance) instance = injector_.create<Location>(location);
    return instance;
}

Ref<ILocationStatus> CurrentLocation::getStatus(const Ref<LocationAsset>& location) {
    Ref<ILocationStatus>& status = belongings_[location.get()].status;
    if (!status) {
        // The variable refers to the slot in the map, so the object is stored before start() runs,
        // and a request made meanwhile would find the same one.
        status = injector_.create<LocationStatus>(location);
        status->start();
    }
    return status;
}

Ref<ILocationPower> CurrentLocation::getPower(const Ref<LocationAsset>& location) {
    Ref<ILocationPower>& power = belongings_[location.get()].power;
    if (!power) power = injector_.create<LocationPower>(location);
    return power;
}

void CurrentLocation::onDestroy() {
    // Status and power are made on demand, so either may be null here.
    for (const auto& [location, each] : belongings_) {
        if (each.status) each.status->destroy();
        if (each.power) each.power->destroy();
    }
}

const PropertyTable* CurrentLocation::properties() const {
    static const PropertyTable table = PropertyTable().add<&CurrentLocation::location>("location");
    return &table;
}

}  // namespace model::location
