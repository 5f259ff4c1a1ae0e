#pragma once

#include <functional>
#include <map>
#include <string>

#include "platform/core/context.h"
#include "platform/core/logger.h"
#include "social/model/social/social_friend.h"
#include "utils/collections/viewed_array_list.h"
#include "utils/request/request.h"

class Clock;
class Container;

namespace model::decor {
class IDecor;
}
namespace model::display {
class WaitingWindow;
}
namespace model::interior {
class InteriorPlace;
}
namespace model::location {
class LocationAsset;
}
namespace model::social {
class SocialData;
}

namespace model::friends {

/// Somebody whose home the player can visit. Tells of changes of all that a card shows of him.
class IFriend : public virtual INotifyPropertyChanged {
public:
    /// Where things stand in the scene of a house.
    using PlaceOf = std::function<Container*(interior::InteriorPlace*)>;

    /// "network:id", by which tables, timers and the game server know him.
    virtual std::string friendID() const = 0;
    virtual std::string socialNetworkKey() const = 0;
    virtual std::string socialNetworkID() const = 0;

    /// He takes no gifts.
    virtual bool isVirtual() const = 0;
    /// `MY` for the player's own card.
    virtual social::Owner* owner() const = 0;
    /// A picture of the game or an address of the web; empty for none.
    virtual std::string photo() const = 0;
    virtual std::string fullName() const = 0;
    /// How far he has come.
    virtual int level() const = 0;

    // ---- His home.

    /// What stands in all his places.
    virtual ListOf<decor::IDecor> decorList() const = 0;
    /// Furnishes his house there for as long as the handle isn't released.
    virtual Ref<ISuspended> displayInterior(const Ref<location::LocationAsset>& location,
                                            PlaceOf placeOf, const Ref<Clock>& clock) = 0;

    /// Whether the player has been there within the last day.
    virtual bool visited() const = 0;
    /// Counts a visit, once a day.
    virtual void visit() = 0;
    /// What lies about in his home.
    virtual int numJunks() const = 0;
    virtual void spendNumJunks() = 0;

    const PropertyTable* properties() const override;
};

/// Opens the window of friends.
class NtfRequestFriendsWindow final : public Notice<> {};

/// The player wants to visit this friend.
class NtfFriendButtonClicked final : public Notice<IFriend&> {};
/// The player has arrived at a friend's, for the first time that day.
class NtfFriendVisited final : public Notice<IFriend&> {};

/// A visit is about to begin. Who has to prepare something for it holds the request.
class FriendDataRequest final : public Request {
public:
    explicit FriendDataRequest(Ref<IFriend> visited) : friend_(std::move(visited)) {}
    const Ref<IFriend>& getFriend() const { return friend_; }

private:
    const Ref<IFriend> friend_;
};
using IFriendDataRequest = FriendDataRequest;
class NtfRequestFriendData final : public Notice<IFriendDataRequest&> {};

class Friend;

/// Everybody whom the player knows, and whose home is on the screen. Tells of "currentFriend".
class Friends final : public ObservableObject {
public:
    explicit Friends(Inject in);

    /// Null while the player is at home.
    const Ref<IFriend>& currentFriend() const { return currentFriend_; }
    /// Begins a visit; null ends it. For as long as it lasts, the friend himself is mediated.
    void setCurrentFriend(const Ref<IFriend>& visited);

    /// All friends known so far. It asks the networks for more, who join the list as they come.
    ListOf<IFriend> friendsView();
    /// Always somebody: a stranger's name and picture come later.
    Ref<IFriend> getFriend(const std::string& network, const std::string& id);

    const PropertyTable* properties() const override;

private:
    Ref<Friend> register_(const Ref<social::ISocialFriend>& person);

    Injector& injector_;
    Ref<ILogger> logger_;
    Ref<MediatorMap> mediators_;
    Ref<social::SocialData> social_;
    Ref<display::WaitingWindow> waiting_;

    const Ref<ViewedArrayList> friends_ = make<ViewedArrayList>();
    std::map<std::string, Ref<Friend>> byId_;
    Ref<IFriend> currentFriend_;
};
using IFriends = Friends;

class FriendsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::friends
