#pragma once

#include <vector>

#include "platform/core/context.h"
#include "platform/core/properties.h"
#include "social/model/friends/friends_list.h"
#include "utils/binding/notify_property_changed.h"
#include "utils/collections/viewed_array_list.h"

namespace model::friends {

/// Somebody whose home the player can visit.
class IFriend : public virtual Object {
public:
    /// The path of a picture.
    virtual std::string photo() const = 0;
    /// How far he has come.
    virtual int level() const = 0;
};

/// Whose home is on the screen. Tells of "currentFriend".
class Friends final : public ObservableObject, public IFriendsList {
public:
    /// Null while the player is at home.
    const Ref<IFriend>& currentFriend() const { return currentFriend_; }
    void setCurrentFriend(const Ref<IFriend>& visited) override;

    ListOf<IFriend> friendsView() const { return friends_; }
    Ref<IFriend> getFriend(const std::string& network, const std::string& key) override;

    const PropertyTable* properties() const override;

private:
    Ref<IFriend> currentFriend_;
    const Ref<ViewedArrayList> friends_ = make<ViewedArrayList>();
};
using IFriends = Friends;

class FriendsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::friends
