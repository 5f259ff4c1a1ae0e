#pragma once

#include "platform/core/context.h"
#include "social/model/friends/friends.h"

namespace controller {

/// Ends a visit: the player is back in his own home.
class ShowHomeLocation final : public Command {
public:
    explicit ShowHomeLocation(Inject in) : friends_(in) {}
    void execute() override { friends_->setCurrentFriend(nullptr); }

private:
    Ref<model::friends::IFriends> friends_;
};

}  // namespace controller
