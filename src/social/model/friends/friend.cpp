/*
 * Joins three sources into one friend: the person known to the network, his game profile, and the
 * stored row of the player's visits. Bridges pass on changes of the person and the profile as the
 * friend's own, while visits and junk are announced by hand after the row is written. visit() does
 * its work only when the last visit no longer counts; it then stamps the row, rolls for junk and
 * tells the listeners. spendNumJunks() later takes that junk away piece by piece.
 */
#include "social/model/friends/friend.h"

#include <algorithm>

#include "platform/core/random.h"
#include "services/model/dataStorage/data_storage.h"
#include "social/model/friendsProfile/friend_interiors.h"

namespace model::friends {

using dataStorage::UserFriendsRecord;
using friendsProfile::IFirendProfileProvider;

// Built once and shared by all friends. The names passed to notify() below must match those listed
// here.
const PropertyTable* IFriend::properties() const {
    static const PropertyTable table = PropertyTable()
                                           .add<&IFriend::isVirtual>("virtual")
                                           .add<&IFriend::owner>("owner")
                                           .add<&IFriend::fullName>("fullName")
                                           .add<&IFriend::photo>("photo")
                                           .add<&IFriend::level>("level")
                                           .add<&IFriend::visited>("visited")
                                           .add<&IFriend::numJunks>("numJunks");
    return &table;
}

Friend::Friend(Inject in, Ref<social::ISocialFriend> person)
    : id_(social::FriendID::of(*person)),
      person_(std::move(person)),
      logger_(in),
      storage_(in),
      rules_(in.get<FriendProfileAssetsList>()->defaultProfile()),
      visited_(in) {
    const std::string network = person_->socialID();
    // A network may have a provider of its own; the others share the fallback.
    const bool hasOwn = in.has<IFirendProfileProvider>(network);
    profile_ = in.named(hasOwn ? network : "").get<IFirendProfileProvider>()->create(person_);
}

void Friend::init() {
    follow();
    // The profile stays the same for life, so its bridge is simply held. The person can be
    // replaced, which is why follow() manages that one apart.
    hold(make<NotifyPropertyBridge>(profile_, this));
}

void Friend::follow() {
    // Otherwise a replaced person would go on reporting changes in this friend's name.
    if (personBridge_) personBridge_->release();
    personBridge_ = make<NotifyPropertyBridge>(person_, this);
}

void Friend::meet(const Ref<social::ISocialFriend>& person) {
    if (person->fullName() == fullName() && person->photo() == photo()) return;
    person_ = person;
    follow();
    // The new person has no change of his own to report, so everything is announced on his behalf.
    notifyPropertyUpdateAll(*person_, *this);
}

Ref<ISuspended> Friend::displayInterior(const Ref<location::LocationAsset>& location,
                                        PlaceOf placeOf, const Ref<Clock>& clock) {
    return make<friendsProfile::FriendInteriorDisplayHandle>(location, profile_->interiorList(),
                                                             std::move(placeOf), clock);
}

// ---- Visits.

Ref<UserFriendsRecord> Friend::row() const {
    return storage_->proxy().selectFirst<UserFriendsRecord>(
        [this](const UserFriendsRecord& each) { return each.friend_id == id_; });
}

bool Friend::visited() const {
    const auto last = row();
    if (!last || last->last_visited.isNull()) return false;
    // A visit that lies ahead is from a clock that was wrong. It must not count until then.
    const assets::IntervalAsset& day = *rules_->updateInterval;
    // Suppose the interval is a plain 24 hours. A visit 3 hours ago counts and one 30 hours ago
    // doesn't. A stamp 30 hours ahead passes the first test but fails the second, which measures
    // from now to the stamp.
    return !day.isTimePassedFrom(last->last_visited) &&
           !day.isTimePassedFromTo(Date::now(), last->last_visited);
}

void Friend::visit() {
    // Keeps repeated calls within one interval from rolling for junk again.
    if (visited()) return;
    const Date now = Date::now();
    const auto known = row();
    const auto kept = known ? known : storage_->proxy().insert<UserFriendsRecord>(id_, now, now, 0);
    kept->last_visited = now;
    notify("visited", true);

    const auto lies = [](double chance) { return chance >= Random::shared().next(); };
    // Each chance gets its own draw. With chances 1, 0.5 and 0.2 and draws 0.3, 0.6 and 0.1, the
    // first and third hit, so 2 are found.
    const auto found = static_cast<int>(std::ranges::count_if(rules_->junkChance, lies));
    // Junk left from before is neither lost nor added up: 3 left and 2 found gives 3.
    kept->junks_count = std::max(numJunks(), found);
    notify("numJunks", numJunks());

    // Called once the row is complete, so listeners read the new state.
    visited_->call(*this);
    logger_->info("Новое посещение {0}", {id_});
}

int Friend::numJunks() const {
    const auto last = row();
    return last ? last->junks_count.get() : 0;
}

void Friend::spendNumJunks() {
    // Also covers a missing row, which counts as 0, so row() isn't null below.
    if (numJunks() == 0) return;
    row()->junks_count = numJunks() - 1;
    notify("numJunks", numJunks());
}

}  // namespace model::friends
