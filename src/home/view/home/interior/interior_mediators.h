#pragma once

#include "home/model/interior/choose_interior_window.h"
#include "home/view/home/location/location_view.h"
#include "screens/assets/ui/binding_buttons.h"
#include "screens/model/display/clounds.h"
#include "screens/model/display/screen_assets_group.h"
#include "screens/utils/display/long_touch_handle.h"
#include "screens/utils/display/scroll_view.h"
#include "screens/view/screen/screen_working_status.h"

namespace view::home {

using model::interior::EffectScene;
using model::interior::IInterior;
using model::interior::IInteriorDisplayHandle;
using model::interior::ILocationInteriorPlace;

/// One place of the player's house: shows what he has chosen for it, and lets him choose anew by a
/// tap on the empty place or a long press.
class InteriorPlaceDisplay final : public virtual Object {
public:
    InteriorPlaceDisplay(Inject in, Ref<ILocationInteriorPlace> place, Ref<Container> container,
                         EffectScene scene);
    void init() override;

protected:
    void onDestroy() override;

private:
    using TouchArea = assets::TutorialView<Container>;

    Ref<TouchArea> makeTouchArea() const;
    void show(const Ref<IInterior>& interior);
    void clear();
    /// A sign where something could stand.
    void invite(bool empty);
    void tapped();
    void choose();

    const Ref<ILocationInteriorPlace> place_;
    const Ref<Container> container_;
    const EffectScene scene_;
    Ref<model::display::IClounds> clouds_;
    Ref<model::display::IScreenAssetsGroup> assets_;
    Ref<model::IGameAssets> loader_;
    Ref<model::interior::IChooseInteriorWindow> window_;
    Ref<model::interior::NtfInteriorClicked> clicked_;

    /// Steps of the tutorial know it as "#sofa".
    Ref<TouchArea> touchArea_;
    Ref<LongTouchHandle> touches_;
    Ref<model::displayImage::IImageHandle> sign_;
    /// What is there when the scene comes just stands there; what comes later comes in its manner.
    bool ready_ = false;
    Ref<Container> view_;
    Ref<IInteriorDisplayHandle> shown_;
};

/// Furnishes the player's own house.
class UserInteriorMediator final : public Mediator {
public:
    explicit UserInteriorMediator(Inject in);
    void init() override;

protected:
    void onDestroy() override;

private:
    Injector& injector_;
    Ref<UserLocationView> view_;
    Ref<model::interior::ILocationInterior> interiors_;
    const EffectScene scene_;
    std::vector<Ref<InteriorPlaceDisplay>> places_;
};

}  // namespace view::home
