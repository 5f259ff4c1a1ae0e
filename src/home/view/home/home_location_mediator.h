#pragma once

#include "home/view/home/home_view.h"
#include "home/view/home/location/location_scene.h"
#include "screens/model/display/clounds.h"
#include "social/model/friends/friends.h"

namespace view {

/// Shows the scene of the place that the player is in, his own or a friend's, and changes it behind
/// the clouds. It also has the buttons for visits.
class HomeLocationMediator final : public Mediator {
public:
    explicit HomeLocationMediator(Inject in);
    void init() override;

protected:
    void onDestroy() override;

private:
    using LocationAsset = model::location::LocationAsset;

    void presentPhoto();
    void goToNextFriend();

    void locationChanged(const Ref<LocationAsset>& location);
    /// Where the player can be instead.
    Ref<LocationAsset> firstFitting() const;
    bool enabled(const Ref<LocationAsset>& location) const;
    void updateScene();
    void replaceScene(bool visiting);

    Injector& injector_;
    Ref<HomeBaseView> view_;
    Ref<model::location::ICurrentLocation> world_;
    Ref<model::location::LocationAssetsList> locations_;
    Ref<model::friends::IFriends> friends_;
    Ref<model::display::IClounds> clouds_;
    Ref<IActiveClock> clock_;

    bool ready_ = false;
    /// Holds the clouds while the scene waits for them.
    Ref<ISuspended> cover_ = NoSuspended::INSTANCE;
    Ref<home::LocationScene> scene_;
    /// Lets the back key end a visit.
    Ref<ISuspended> wayBack_ = NoSuspended::INSTANCE;
};

}  // namespace view
