#include "home/model/location/location_config.h"

#include "home/model/location/location_events.h"
#include "home/model/location/location_notify.h"
#include "home/model/location/location_rules.h"
#include "home/model/location/location_unlock.h"
#include "home/model/locationExoFruits/exo_fruits.h"
#include "home/model/locationGlider/glider_places.h"
#include "home/view/travel/travel_screen.h"
#include "player/model/profile/profile.h"
#include "player/model/profile/profile_data.h"
#include "services/model/data/load_static_data_abstract.h"

namespace model::location {
namespace {

class LoadLocationStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        const AssetsResource file = assets().xmlDataFile("location.xml");
        appendXMLStorage<LocationAssetsList>(file);
        appendXMLStorage<PlanetsAssetsList>(file);
    }
};

}  // namespace

void LocationConfig::configure() {
    injector().ensure<NtfLocationUnlocked>();
    injector().ensure<NtfLocationOpened>();
    injector().ensure<NtfLocationChanged>();
    injector().ensure<NtfLocationWorldViewOpened>();
    injector().ensure<NtfLocationWorldViewClosed>();
    // Decor may have mapped these already.
    injector().ensure<NtfRequestPowerSourcesForLocation>();
    injector().ensure<NtfLocationPowerSourceAdded>();
    injector().ensure<NtfLocationPowerSourceRemoved>();
    map<ICurrentLocation>().toSingleton();
    map<ITotalLocationsPower>().toSingleton();
    command<NtfRequestStaticData, LoadLocationStaticData>();
    command<script::NtfReqeustScripts, RequestLocationScript>();
    command<events::NtfRequestGameEvents, RegisterLocationEvents>();

    map<ILocationNotify>().toSingleton();
    map<gameNotify::INotifyGroup>("location").toMapping<ILocationNotify>();
    command<localNotify::NtfRequestLocalNotify, RegisterLocationOpenedNotify,
            profile::IsProfileReady>();
    mediator<profile::IProfileView, LocationRemindService>();
    Config::configure<LocationUnlockConfig, view::TravelConfig,
                      locationGlider::LocationGliderConfig,
                      locationExoFruits::LocationExoFruitsConfig>();

    rules::Type::add<ActiveLocationAsset>("activeLocation");
    rules::Type::add<OpenedLocationAsset>("openedLocation");
    rules::Type::add<TotalLocationsPowerAsset>("totalLocationsPower");
}

}  // namespace model::location
