#pragma once

#include <string>

#include "platform/core/object.h"

namespace model::friends {

class IFriend;

/// The player's friends, and whom of them he is visiting.
class IFriendsList : public virtual Object {
public:
    virtual Ref<IFriend> getFriend(const std::string& network, const std::string& key) = 0;
    /// Null takes the player back to his own place.
    virtual void setCurrentFriend(const Ref<IFriend>& visited) = 0;
};

}  // namespace model::friends
