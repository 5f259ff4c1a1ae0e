#pragma once

#include <string>

#include "platform/core/injector.h"
#include "utils/enum.h"
#include "utils/package.h"
#include "utils/workflow/suspendable.h"

namespace model::location {
class LocationAsset;
}

namespace model::diary {

class NavigateTarget final : public Enum<NavigateTarget> {
public:
    static Constant HOME, TRAVEL, FRIEND, GAME;
    using Enum::Enum;
};
inline NavigateTarget::Constant NavigateTarget::HOME = define("home");
inline NavigateTarget::Constant NavigateTarget::TRAVEL = define("travel");
inline NavigateTarget::Constant NavigateTarget::FRIEND = define("friend");
inline NavigateTarget::Constant NavigateTarget::GAME = define("game");

/// Where a line takes the player: "home", "home world_1_location_2", "travel", "game", to a friend
/// by "friend NETWORK KEY" and back by "friend none".
class ReplicNavigate final : public virtual Object {
public:
    ReplicNavigate(Injector& injector, const std::string& text);

    /// Holds `line` for as long as its screen isn't there.
    void execute(ISuspendable& line) const;

private:
    template <class Request>
    void goTo(const std::string& screen, ISuspendable& line) const;
    void visitFriend() const;

    Injector& injector_;
    NavigateTarget* target_ = nullptr;
    Ref<location::LocationAsset> location_;
    std::string network_;
    std::string friendKey_;
};

}  // namespace model::diary
