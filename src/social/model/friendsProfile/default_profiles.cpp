/*
 * Collects the IDs of newly met friends and asks the game server about them in batches, one kind
 * of data per request. create hands out an empty profile at once and queues the ID under each
 * stat; the buffered timer then calls invoke, which empties the queues through ask. A reply is
 * spread over the profiles by ID, with the fill method of its stat. Without a login or a result
 * the IDs stay in, or return to, their queue and the timer is started again later.
 */
#include "social/model/friendsProfile/default_profiles.h"

#include "social/model/friendsProfile/friend_decor.h"

namespace model::friendsProfile {
namespace {

/// So many friends fit into the address of one request.
constexpr size_t BATCH = 100;
constexpr double TRY_AGAIN_MS = 20'000;

/// The records of a list; whatever else a reply holds there is passed over.
template <class Take>
void forEachRecord(const Value& list, Take take) {
    if (!list.list()) return;
    for (const Value& each : list.list()->items) {
        if (const ValueRecord* record = each.record()) take(*record);
    }
}

}  // namespace

const PropertyTable* IFriendProfile::properties() const {
    static const PropertyTable table = PropertyTable().add<&IFriendProfile::level>("level");
    return &table;
}

void DefaultFriendProfile::setLevel(int level) {
    // An unchanged level ends here, so listeners hear of real changes only.
    if (level == level_) return;
    level_ = level;
    notify("level", level);
}

DefaultFirendsProfileProvider::DefaultFirendsProfileProvider(Inject in)
    : service_(in.optional()), locations_(in), items_(in), interiors_(in), animations_(in) {}

Ref<IFriendProfile> DefaultFirendsProfileProvider::create(
    const Ref<social::ISocialFriend>& person) {
    const std::string id = social::FriendID::of(*person);
    Ref<DefaultFriendProfile>& profile = profiles_[id];
    if (!profile) {
        profile = make<DefaultFriendProfile>();
        // The ID is queued only when its profile is new, so asking for the same friend again
        // causes no further request.
        for (Stat& each : stats_) each.ids.push_back(id);
        batch_->start();
    }
    return profile;
}

void DefaultFirendsProfileProvider::invoke(const Value&, const std::vector<Value>&) {
    if (!service_) return;
    // The queues aren't touched before the login, so nobody is forgotten while waiting for it.
    if (!service_->loginSuccess()->triggerValue()) return tryAgainLater();
    for (Stat& each : stats_) {
        while (!each.ids.empty()) ask(each);
    }
}

void DefaultFirendsProfileProvider::ask(Stat& stat) {
    // Takes at most BATCH IDs from the front: 250 waiting ones go out as requests of 100, 100 and
    // 50.
    const auto end = stat.ids.begin() + std::min(stat.ids.size(), BATCH);
    const std::vector<std::string> asked(stat.ids.begin(), end);
    // The IDs leave the queue before the request is sent, so a later batch doesn't ask for them
    // again meanwhile. The copy in asked serves to put them back.
    stat.ids.erase(stat.ids.begin(), end);
    std::string ids;
    for (const std::string& each : asked) ids += (ids.empty() ? "" : ",") + each;
    const auto query =
        service_->resource("friends/stat")->get()->param("stat", stat.name)->param("ids", ids);
    // The handler keeps a reference to stat, which stays valid because stats_ is a member array
    // whose elements don't move.
    make<service::ServiceAsyncResult>(query)->handle(
        this, [this, &stat, asked](const Value&, const Value& reply) {
            const ValueRecord* result = service::resultOf(reply);
            if (!result) {
                stat.ids.insert(stat.ids.end(), asked.begin(), asked.end());
                return tryAgainLater();
            }
            for (const auto& [id, value] : result->fields()) {
                const auto known = profiles_.find(id);
                // IDs without a profile are passed over. A friend whom the reply leaves out keeps
                // what his profile held.
                if (known != profiles_.end()) (this->*stat.fill)(*known->second, value);
            }
        });
}

void DefaultFirendsProfileProvider::tryAgainLater() {
    Timers::once(this, TRY_AGAIN_MS, [this] { batch_->start(); });
}

void DefaultFirendsProfileProvider::fillLevel(DefaultFriendProfile& profile,
                                              const Value& stat) const {
    profile.setLevel(stat.record() ? stat.record()->get("level").toInt() : 0);
}

void DefaultFirendsProfileProvider::fillDecor(DefaultFriendProfile& profile,
                                              const Value& stat) const {
    // Clearing first makes a reply replace the old decor. If it holds no list, the friend ends up
    // with none.
    profile.decor_->removeAll();
    forEachRecord(stat, [&](const ValueRecord& entry) {
        const std::string location = entry.get("locationId").toText();
        const std::string name = entry.get("decorClass").toText();
        // The server may name locations or items that the loaded assets lack; such an entry is
        // skipped and the others are still added.
        if (!locations_->hasAsset(location) || !items_->hasAsset(name)) return;
        const auto item = cast<inventory::DecorInventoryItemAsset>(items_->getAsset(name));
        const double x = entry.get("x").toNumber();
        const double y = entry.get("y").toNumber();
        // The cast gives null for an item that isn't decor, and a position has to be finite to be
        // of use.
        if (!item || !std::isfinite(x) || !std::isfinite(y)) return;
        profile.decor_->addItem(
            make<FriendDecor>(locations_->getAsset(location), item, x, y, animations_));
    });
}

void DefaultFirendsProfileProvider::fillInteriors(DefaultFriendProfile& profile,
                                                  const Value& stat) const {
    profile.interiors_->removeAll();
    forEachRecord(stat, [&](const ValueRecord& entry) {
        const std::string name = entry.get("itemId").toText();
        if (!interiors_->hasAsset(name)) return;
        profile.interiors_->addItem(
            make<interior::InteriorFromAsset>(interiors_->getAsset(name), animations_));
    });
}

}  // namespace model::friendsProfile
