/*
 * Displays a friend's interiors in one location and keeps up as his list changes. init starts a
 * follower on the list; show displays an added interior and stores its handle, and hide releases
 * that handle when the interior goes. release is passed on to the follower, so init has to run
 * before it.
 */
#pragma once

#include <map>

#include "social/model/friends/friends.h"
#include "social/model/friendsProfile/friend_profile.h"
#include "utils/collections/list_view_wrapper.h"

namespace model::friendsProfile {

/// Furnishes a house in one place as a friend has chosen, for as long as it isn't released.
class FriendInteriorDisplayHandle final : public ISuspended {
public:
    FriendInteriorDisplayHandle(Ref<location::LocationAsset> location,
                                ListOf<interior::IInterior> interiors,
                                friends::IFriend::PlaceOf placeOf, Ref<Clock> clock)
        : location_(std::move(location)),
          interiors_(std::move(interiors)),
          placeOf_(std::move(placeOf)),
          scene_{std::move(clock), nullptr, nullptr, nullptr} {}

    void init() override {
        follower_ = make<ListViewWrapper>(
            interiors_, [this](const interior::IInterior& added) { show(added); },
            [this](const interior::IInterior& gone) { hide(gone); });
    }
    void release() override { follower_->release(); }

private:
    void show(const interior::IInterior& added) {
        // The list covers all locations, so interiors of the others are left out here.
        if (added.location() != location_) return;
        shown_[&added] = added.display(placeOf_(added.place()), scene_);
    }
    void hide(const interior::IInterior& gone) {
        // The follower also reports interiors that show has skipped, so finding no handle is
        // normal.
        if (const auto found = shown_.find(&gone); found != shown_.end()) {
            found->second->release();
            shown_.erase(found);
        }
    }

    const Ref<location::LocationAsset> location_;
    const ListOf<interior::IInterior> interiors_;
    const friends::IFriend::PlaceOf placeOf_;
    const interior::EffectScene scene_;
    // Keyed by the interior's address, which works because both callbacks get the same object for
    // the same list item.
    std::map<const interior::IInterior*, Ref<interior::IInteriorDisplayHandle>> shown_;
    Ref<ListViewWrapper> follower_;
};

}  // namespace model::friendsProfile
