/*
 * Draws the player's attention to places by badges on the map and by a dialog at home.
 * LocationRemindService reacts to won levels and to opened places, and sets its marks through
 * LocationNotifyGroup, which keeps one per place name.
 */
#include "home/model/location/location_notify.h"

#include "story/model/diary/dialog_assets.h"

namespace model::location {

void LocationNotifyGroup::markLocation(const LocationAsset& location) {
    if (!hasNotify(location.name())) addNotify(location.name(), Value::makeRecord());
}

void LocationNotifyGroup::locationViewed(const LocationAsset& location) {
    if (hasNotify(location.name())) recieveNotify(location.name());
}

LocationRemindService::LocationRemindService(Inject in)
    : locations_(in), world_(in), badges_(in), dialogs_(in), screens_(in), won_(in), opened_(in) {}

void LocationRemindService::init() {
    // Both listeners are added before the statuses are asked for below; added later, they would
    // miss the places that open during that loop.
    won_->add(this,
              [this](profile::IGameCompleteResult& result) { levelWon(result.level->index()); });
    opened_->add(this, [this](const Ref<LocationAsset>& location) {
        const bool onMap = screens_->getTrigger("travel")->triggerValue();
        // A place without a price gets no badge on opening, and neither does one that opens while
        // the player is on the travel screen.
        if (location->unlockPrice && !onMap) badges_->markLocation(*location);
    });
    // From now on each place opens when its time has come. That of some is over already: they
    // opened while the game was closed.
    for (const Ref<LocationAsset>& each : locations_->list()) world_->getStatus(each);
}

void LocationRemindService::levelWon(int level) {
    // For a locked place with unlockLevel 20, winning level 18 gives distance 2 and the dialog,
    // and winning 19 gives distance 1 and the badge. Winning 18 again brings the dialog again
    // while the place stays locked.
    for (const Ref<LocationAsset>& each : locations_->list()) {
        if (world_->getStatus(each)->unlocked()) continue;
        const int distance = each->unlockLevel - level;
        if (distance == 2) remind(*each);
        if (distance == 1) badges_->markLocation(*each);
    }
}

void LocationRemindService::remind(const LocationAsset& location) {
    const std::string dialog = "Remind_" + location.name();
    // The dialog is optional: a place without a "Remind_" asset under its name is passed over
    // silently.
    if (!dialogs_->hasAsset(dialog)) return;
    dialogs_->getAsset(dialog)->build(true, true)->onScreen("home")->show();
}

}  // namespace model::location
