#pragma once

#include "home/model/location/current_location.h"
#include "player/model/profile/game_results.h"
#include "screens/model/gameNotify/notify_group.h"
#include "screens/view/screen/active_screen_trigger_fabric.h"

namespace model::diary {
class DialogAssetsList;
}

namespace model::location {

/// The places that the player should look at on the map.
class LocationNotifyGroup final : public gameNotify::NotifyGroup {
public:
    explicit LocationNotifyGroup(Inject in) : NotifyGroup(in, "location") {}

    /// Marks a place on the map, unless it is marked already.
    void markLocation(const LocationAsset& location);
    void locationViewed(const LocationAsset& location);
};
using ILocationNotify = LocationNotifyGroup;

/// Points ahead as the player climbs the road of levels: two levels before the next place somebody
/// speaks of it, one level before it is marked on the map. It is marked, too, when it opens while
/// he is elsewhere.
class LocationRemindService final : public Mediator {
public:
    explicit LocationRemindService(Inject in);
    void init() override;

private:
    void levelWon(int level);
    void remind(const LocationAsset& location);

    Ref<LocationAssetsList> locations_;
    Ref<ICurrentLocation> world_;
    Ref<ILocationNotify> badges_;
    Ref<diary::DialogAssetsList> dialogs_;
    Ref<view::IActiveScreenTriggerFabric> screens_;
    Ref<profile::NtfGameWinned> won_;
    Ref<NtfLocationOpened> opened_;
};

}  // namespace model::location
