#pragma once

#include "home/model/decor/decor.h"
#include "home/model/interior/interior.h"
#include "social/model/social/social_friend.h"
#include "utils/collections/list_view.h"

namespace model::friendsProfile {

/// How far a friend has come in the game, and what his home looks like. Tells of "level".
class IFriendProfile : public virtual INotifyPropertyChanged {
public:
    virtual int level() const = 0;
    /// In all places.
    virtual ListOf<decor::IDecor> decorList() const = 0;
    virtual ListOf<interior::IInterior> interiorList() const = 0;

    const PropertyTable* properties() const override;
};

/// Knows the profiles of a network's friends. It is mapped under the network's key; the nameless
/// one asks the game server and serves all others.
class IFirendProfileProvider : public virtual Object {
public:
    virtual Ref<IFriendProfile> create(const Ref<social::ISocialFriend>& person) = 0;
};

}  // namespace model::friendsProfile
