/*
 * Declares the mediator that ties a screen's store button to the store, the unlock counts and the
 * fly-away targets. init() does the wiring, and the other methods are answers to what it has
 * subscribed to.
 */
#pragma once

#include "player/model/inventoryNotify/inventory_notify.h"
#include "screens/module/display/flyaway/fly_away_item.h"
#include "shop/model/store/store.h"
#include "shop/view/store/store_button_view.h"
#include "social/model/friends/friends.h"

namespace view::store {

/// Opens the store. What the player wins for his inventory flies there.
class StoreButtonMediator final : public Mediator, public module::display::flyaway::IFlyAwayTarget {
public:
    explicit StoreButtonMediator(Inject in)
        : view_(in), store_(in), badges_(in), friends_(in), targets_(in) {}
    void init() override;

    DisplayObject* getFlyAwayDisplayObjectTarget(const std::string&) override;
    // The flight needs nothing more from the button once it has landed.
    void flyAwayItemReceived(const std::string&) override {}

private:
    // Reads the three counts afresh, so callers needn't say which one changed.
    void showNews();

    Ref<IStoreButtonView> view_;
    Ref<model::store::IStore> store_;
    Ref<model::inventoryNotify::IInventoryNotify> badges_;
    Ref<model::friends::IFriends> friends_;
    Ref<module::display::flyaway::NtfRequestFlyAwayTarget> targets_;
};

}  // namespace view::store
