/*
 * Wires the places into the game: signals, shared models, data loading, script and event hooks,
 * badges, and the rule types that data files may use. LoadLocationStaticData reads the places and
 * planets, and FirstLook holds a short pause when the player first comes to a place that had a
 * price. The unlocking, travel, glider and exo fruit parts have configs of their own, which are
 * run from here.
 */
#include "home/model/location/location_config.h"

#include "home/model/location/location_events.h"
#include "home/model/location/location_notify.h"
#include "home/model/location/location_rules.h"
#include "home/model/location/location_unlock.h"
#include "home/model/locationExoFruits/exo_fruits.h"
#include "home/model/locationGlider/glider_places.h"
#include "home/view/home/home_view.h"
#include "home/view/travel/travel_screen.h"
#include "player/model/profile/profile.h"
#include "player/model/profile/profile_data.h"
#include "screens/model/display/clounds.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "screens/view/application/application_view.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/settings/local_settings.h"

namespace model::location {
namespace {

class LoadLocationStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        const AssetsResource file = assets().xmlDataFile("location.xml");
        // Both storages read the same file; each is built for its own element name, "Location" or
        // "Planet".
        appendXMLStorage<LocationAssetsList>(file);
        appendXMLStorage<PlanetsAssetsList>(file);
    }
};

/// Leaves a new place to the player's eyes for a moment: gifts and news wait until he has seen it.
class FirstLook final : public Command {
public:
    explicit FirstLook(Inject in)
        : request_(in), world_(in), seen_(in), clouds_(in), application_(in) {}

    void execute() override {
        constexpr int lookMs = 3000, beforeGifts = 9;
        const LocationAsset& place = *world_->location();
        // Places without a price get no pause, and neither do those already noted in the local
        // settings. A name that was never written reads as false, which means not seen yet.
        if (!place.unlockPrice || seen_->readBoolDef(place.name(), false)) return;
        // Written before the pause is queued, so the place counts as seen even if the player
        // leaves during the three seconds.
        seen_->writeBool(place.name(), true);
        request_->register_<view::HomeView>(make<TimeoutAsyncTask>(lookMs, beforeGifts));
        // By then he may have opened a window, or be on his way elsewhere.
        const auto looks =
            allTrue(clouds_->clearStatus(), notTrue(application_->windowsQueue().hasWindows()));
        // looks is true only with clear clouds and no window, so the trigger passed on is its
        // opposite: one open window is enough to make it true, and so are clouds that are not
        // clear.
        request_->register_<view::HomeView>(
            make<AsyncQueueTaskFromTrigger>(beforeGifts, notTrue(looks)));
    }

private:
    Ref<displayScreen::IScreenEnterTasksRequest> request_;
    Ref<ICurrentLocation> world_;
    /// The names of the places that he knows.
    Ref<settings::ILocalSettings> seen_;
    Ref<display::IClounds> clouds_;
    Ref<view::IApplicationView> application_;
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
    // Commands, rules and services inject ICurrentLocation separately; as a singleton it gives
    // them one world to agree on.
    map<ICurrentLocation>().toSingleton();
    map<ITotalLocationsPower>().toSingleton();
    command<NtfRequestStaticData, LoadLocationStaticData>();
    command<script::NtfReqeustScripts, RequestLocationScript>();
    command<events::NtfRequestGameEvents, RegisterLocationEvents>();

    map<ILocationNotify>().toSingleton();
    // The same badge group is also reachable as the INotifyGroup named "location", so a mark set
    // through ILocationNotify is seen by whoever asks by that name.
    map<gameNotify::INotifyGroup>("location").toMapping<ILocationNotify>();
    // The command goes through the status of each place, which is read from the player's saved
    // rows, hence the guard for a ready profile.
    command<localNotify::NtfRequestLocalNotify, RegisterLocationOpenedNotify,
            profile::IsProfileReady>();
    command<displayScreen::NtfRequestScreenEnterTasks, FirstLook>();
    mediator<profile::IProfileView, LocationRemindService>();
    Config::configure<LocationUnlockConfig, view::TravelConfig,
                      locationGlider::LocationGliderConfig,
                      locationExoFruits::LocationExoFruitsConfig>();

    // These strings are the names by which data files ask for the rules, so renaming one here
    // means renaming it in the data too.
    rules::Type::add<ActiveLocationAsset>("activeLocation");
    rules::Type::add<OpenedLocationAsset>("openedLocation");
    rules::Type::add<TotalLocationsPowerAsset>("totalLocationsPower");
}

}  // namespace model::location
