#pragma once

#include <string>

#include "social/model/social/owner.h"
#include "utils/binding/notify_property_changed.h"

namespace model::social {

/// Somebody as a social network knows him. Tells of "fullName" and "photo" when they come later.
class ISocialFriend : public virtual INotifyPropertyChanged {
public:
    /// He is a character of the game, and takes no gifts.
    virtual bool isVirtual() const = 0;
    /// `MY` for the player himself.
    virtual Owner* owner() const = 0;
    /// The key of his network.
    virtual std::string socialID() const = 0;
    /// Which of its people he is.
    virtual std::string friendID() const = 0;

    virtual std::string fullName() const = 0;
    /// A picture of the game or an address of the web; empty for none.
    virtual std::string photo() const = 0;

    const PropertyTable* properties() const override;
};

/// Names a friend across all networks, in the player's tables and to the game server:
/// "offline:friend_baker".
struct FriendID {
    static std::string build(const std::string& network, const std::string& id) {
        return network + ":" + id;
    }
    static std::string of(const ISocialFriend& person) {
        return build(person.socialID(), person.friendID());
    }
};

}  // namespace model::social
