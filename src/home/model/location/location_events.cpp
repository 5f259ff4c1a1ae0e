/*
 * Carries what happens to places out to game events and device notifications, and lets scripts
 * send the player to a place. LocationEvents listens to three signals and passes on the place's
 * name. GotoLocation works the other way, from a name in a script to the world and the home
 * screen.
 */
#include "home/model/location/location_events.h"

#include "home/view/home/location/location_view.h"
#include "screens/view/application/notify.h"

namespace model::location {

LocationEvents::LocationEvents(Inject in)
    : viewOpened_(in),
      unlocked_(in),
      opened_(in),
      onEntered_(in.named("LocationEntered")),
      onUnlocked_(in.named("LocationUnlocked")),
      onOpened_(in.named("LocationOpened")) {}

void LocationEvents::init() {
    // "Entered" follows the scene's arrival on the screen, not the change of the current place, so
    // it is raised again whenever the scene is opened again.
    viewOpened_->add(this, [this](const view::home::ILocationView& view) {
        onEntered_->call(view.locationAsset()->name());
    });
    unlocked_->add(this,
                   [this](const Ref<LocationAsset>& place) { onUnlocked_->call(place->name()); });
    opened_->add(this, [this](const Ref<LocationAsset>& place) { onOpened_->call(place->name()); });
}

GotoLocation::GotoLocation(Inject in) : call_(in), injector_(in.injector()) {}

void GotoLocation::execute() {
    const std::string name = call_->command().arg(0);
    // The place is chosen before the home screen is requested, so that the screen finds it already
    // set.
    injector_.get<ICurrentLocation>()->goHome(injector_.get<LocationAssetsList>()->getAsset(name));
    injector_.get<view::NtfRequestHomeScreen>()->call();
}

void RegisterLocationOpenedNotify::execute() {
    for (const Ref<LocationAsset>& each : locations_->list()) {
        const Ref<ILocationStatus> status = world_->getStatus(each);
        // Only a place between unlocked and opened has a wait worth announcing.
        if (!status->unlocked() || status->opened()) continue;
        // The wait is in milliseconds, matching the unit given below: 90000 left means a message
        // in 90 seconds.
        const double wait = status->openTimeout()->timeLeft(time_->ms());
        request_->register_(Priority::HIGH, social::sharedText(*texts_, "locationOpened"),
                            IntervalUnits::MS, wait);
    }
}

}  // namespace model::location
