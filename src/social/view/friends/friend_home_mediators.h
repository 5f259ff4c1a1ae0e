#pragma once

#include <map>

#include "home/view/decor/decor_animations.h"
#include "home/view/home/location/location_view.h"
#include "screens/view/application/clocks.h"
#include "social/model/friends/friends.h"

// What the player sees at a friend's.

namespace view::friends {

/// Puts the friend's decor into the scene, as it comes from the server.
class FriendDecorMediator final : public Mediator {
public:
    explicit FriendDecorMediator(Inject in);
    void init() override;

private:
    void add(const Ref<model::decor::IDecor>& decor);
    void remove(const model::decor::IDecor& decor);

    Ref<home::FriendLocationView> scene_;
    Ref<model::friends::IFriends> friends_;
    const Ref<decor::PlaceDecorImmediately> placing_;
    std::map<const model::decor::IDecor*, Ref<decor::DecorView>> views_;
};

/// Furnishes the house as the friend has.
class FriendInteriorMediator final : public Mediator {
public:
    explicit FriendInteriorMediator(Inject in) : scene_(in), friends_(in), clock_(in) {}
    void init() override;

protected:
    void onDestroy() override { clear(); }

private:
    void clear();

    Ref<home::FriendLocationView> scene_;
    Ref<model::friends::IFriends> friends_;
    Ref<IActiveClock> clock_;
    Ref<ISuspended> shown_;
};

}  // namespace view::friends
