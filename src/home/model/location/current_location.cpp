#include "home/model/location/current_location.h"

#include "datafiles/model/rules/rule_types.h"
#include "home/model/locationExoFruits/exo_fruits.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/settings/local_settings.h"

namespace model::location {
namespace {

constexpr const char* CURRENT_LOCATION = "currentLocation";

class LoadLocationStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<LocationAssetsList>(assets().xmlDataFile("location.xml"));
    }
};

}  // namespace

CurrentLocation::CurrentLocation(Inject in)
    : injector_(in.injector()), locations_(in), settings_(in), logger_(in), locationChanged_(in) {}

void CurrentLocation::init() {
    if (locations_->empty()) throw DataError("location.xml has no location");
    location_ = locations_->list().front();
    const std::string name = settings_->readStringDef(CURRENT_LOCATION, location_->name());
    if (locations_->hasAsset(name)) {
        location_ = locations_->getAsset(name);
    } else {
        logger_->warn("Not found {0}", {name});
    }
}

void CurrentLocation::setLocation(const Ref<LocationAsset>& location) {
    if (location == location_) return;
    location_ = location;
    notify("location", location);
    settings_->writeString(CURRENT_LOCATION, location->name());
    locationChanged_->call(location);
}

Ref<ILocationStatus> CurrentLocation::getStatus(const Ref<LocationAsset>& location) {
    Ref<ILocationStatus>& status = statuses_[location.get()];
    if (!status) {
        status = injector_.create<LocationStatus>(location);
        status->start();
    }
    return status;
}

void CurrentLocation::onDestroy() {
    for (const auto& [location, status] : statuses_) {
        if (status) status->destroy();
    }
}

const PropertyTable* CurrentLocation::properties() const {
    static const PropertyTable table = PropertyTable().add<&CurrentLocation::location>("location");
    return &table;
}

void LocationConfig::configure() {
    map<NtfLocationUnlocked>().toSingleton();
    map<NtfLocationOpened>().toSingleton();
    map<NtfLocationChanged>().toSingleton();
    map<ICurrentLocation>().toSingleton();
    Config::configure<locationExoFruits::LocationExoFruitsConfig>();
    command<NtfRequestStaticData, LoadLocationStaticData>();
    rules::Type::add<rules::ActiveLocationAsset<ICurrentLocation>>("activeLocation");
    rules::Type::add<rules::OpenedLocationAsset<ICurrentLocation, LocationAssetsList>>(
        "openedLocation");
}

}  // namespace model::location
