/*
 * Keeps one Friend object for each friend ID and tracks whose home is on the screen. Both the bulk
 * list and the single lookup go through register_, which fills the map and the observable list
 * together. Callers get their result at once; what the networks answer later is added to that same
 * list or met by the same object.
 */
#include "social/model/friends/friends.h"

#include "screens/model/display/waiting_window.h"
#include "social/model/friends/friend.h"
#include "social/model/social/social_data.h"

namespace model::friends {

Friends::Friends(Inject in)
    : injector_(in.injector()), logger_(in), mediators_(in), social_(in), waiting_(in) {}

Ref<Friend> Friends::register_(const Ref<social::ISocialFriend>& person) {
    // Looking up with [] makes a null entry for a new ID, which the second branch then fills
    // through the reference.
    Ref<Friend>& known = byId_[social::FriendID::of(*person)];
    if (known) {
        known->meet(person);
    } else {
        known = injector_.create<Friend>(person);
        friends_->addItem(known);
    }
    return known;
}

ListOf<IFriend> Friends::friendsView() {
    constexpr int patienceMs = 7000;
    const auto asked = social_->friends([this](const auto& person) { register_(person); });
    waiting_->waitResultWithTimeout(asked, patienceMs)
        ->handle(this, [this](const Value& error, const Value&) {
            if (!error.isNone()) logger_->warn("Error load friends data: {0}", {error});
        });
    return friends_;
}

Ref<IFriend> Friends::getFriend(const std::string& network, const std::string& id) {
    const auto known = byId_.find(social::FriendID::build(network, id));
    if (known != byId_.end()) return known->second;
    // The placeholder is registered before the network is asked, so a second call for the same ID
    // finds it, and the answer updates the object that the caller already holds.
    const Ref<Friend> met = register_(make<FakeSocialFriend>(network, id));
    social_->getFriend(network, id)
        ->handle(this, [this, met, network, id](const Value& error, const Value& person) {
            if (error.isNone()) return met->meet(Ref(person.object<social::ISocialFriend>()));
            logger_->warn("Error load friend data {0}:{1} {2}", {id, network, error});
        });
    return met;
}

void Friends::setCurrentFriend(const Ref<IFriend>& visited) {
    if (visited == currentFriend_) return;
    // The old friend has to be unmediated before the field is overwritten, since the field is the
    // record of who that is.
    if (currentFriend_) mediators_->unmediate(*currentFriend_);
    currentFriend_ = visited;
    if (visited) mediators_->mediate(*visited);
    notify("currentFriend", visited);
    if (!visited) return logger_->info("Возвращение из гостей");
    logger_->info("Активный друг изменен на {0}", {visited->friendID()});
    visited->visit();
}

const PropertyTable* Friends::properties() const {
    static const PropertyTable table =
        PropertyTable().add<&Friends::currentFriend>("currentFriend");
    return &table;
}

}  // namespace model::friends
