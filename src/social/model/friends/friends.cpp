#include "social/model/friends/friends.h"

namespace model::friends {

void Friends::setCurrentFriend(const Ref<IFriend>& visited) {
    if (visited == currentFriend_) return;
    currentFriend_ = visited;
    notify("currentFriend", visited);
}

Ref<IFriend> Friends::getFriend(const std::string&, const std::string&) {
    return nullptr;  // nobody is known yet
}

const PropertyTable* Friends::properties() const {
    static const PropertyTable table =
        PropertyTable().add<&Friends::currentFriend>("currentFriend");
    return &table;
}

void FriendsConfig::configure() {
    map<IFriends>().toSingleton();
    map<IFriendsList>().toMapping<IFriends>();
}

}  // namespace model::friends
