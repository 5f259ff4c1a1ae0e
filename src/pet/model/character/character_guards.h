#pragma once

#include "platform/core/context.h"
#include "player/model/flags/flags.h"
#include "social/model/friends/friends.h"

namespace model::character {

/// On a visit, a pet that is hungry or weary wants to go home rather than play.
class IsHungryOrWearyAtFriends : public Guard {
public:
    explicit IsHungryOrWearyAtFriends(Inject in)
        : friends_(in),
          hungry_(in.named("character_hungry")),
          weary_(in.named("character_weary")) {}

    bool approve() override {
        return friends_->currentFriend() && (hungry_->triggerValue() || weary_->triggerValue());
    }

private:
    Ref<friends::IFriends> friends_;
    Ref<flags::IFlag> hungry_, weary_;
};

class IsNotHungryOrWearyAtFriends final : public IsHungryOrWearyAtFriends {
public:
    using IsHungryOrWearyAtFriends::IsHungryOrWearyAtFriends;
    bool approve() override { return !IsHungryOrWearyAtFriends::approve(); }
};

}  // namespace model::character
