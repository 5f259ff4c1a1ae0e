#pragma once

#include "home/model/foodBoard/food_board.h"
#include "home/view/home/home_view.h"
#include "home/view/home/overlay_corner.h"
#include "player/model/profile/profile.h"
#include "screens/model/display/screen_assets_group.h"
#include "screens/module/display/dragndrop/drag_n_drop.h"
#include "screens/module/display/flyaway/fly_away.h"

class FrameClip;

namespace view {

/// The basket in the lower right corner. It comes while food is dragged or sold, and pays for what
/// lands in it.
class FoodBasketMediator final : public Mediator,
                                 public module::display::dragndrop::IDropTarget,
                                 public module::display::flyaway::IFlyAwayTarget {
public:
    explicit FoodBasketMediator(Inject in);
    void init() override;

    DisplayObject* dropDisplayObject() override { return view_->overlayClip().foodBasketView(); }
    bool canDrop(Object* model) override;
    void dropEnter(Object*) override { corner_->rise(); }
    void dropExit(Object*) override { corner_->duck(); }
    void dragComplete(Object*) override {}

    /// The food of the table flies here.
    DisplayObject* getFlyAwayDisplayObjectTarget(const std::string& group) override;
    void flyAwayItemReceived(const std::string&) override {}

private:
    void listen();
    void makeCoin();
    /// Gives the player its price. `shown` is released when all coins have arrived.
    void pay(model::foodBoard::IFoodSlot& slot, const Ref<ISuspended>& shown);

    Injector& injector_;
    Ref<HomeBaseView> view_;
    Ref<model::profile::IProfile> profile_;
    Ref<IActiveClock> clock_;
    Ref<model::display::IScreenAssetsGroup> assets_;
    Ref<module::display::flyaway::IFlyAway> flights_;

    OverlayCorner* corner_ = nullptr;
    Ref<FrameClip> coin_;
    /// While food is dragged; from the start of a sale until the first food is paid.
    Ref<ISuspended> dragged_ = NoSuspended::INSTANCE;
    Ref<ISuspended> selling_ = NoSuspended::INSTANCE;
};

}  // namespace view
