#pragma once

#include <string>
#include <vector>

#include "platform/controls/button.h"

namespace view::friends {

/// A screen with the button that leads to the player's friends.
class IFriendsButtonView : public virtual Object {
public:
    virtual Button* friendsButton() const = 0;
};

/// A screen with a button for each social network that the player can connect to.
class ISocialNetworkButtons : public virtual Object {
public:
    /// The networks' keys: "fb".
    virtual std::vector<std::string> socialNetworkButtonsList() const = 0;
    /// Null for a key that has no button.
    virtual Button* getSocialNetworkButton(const std::string& key) const = 0;
};

}  // namespace view::friends
