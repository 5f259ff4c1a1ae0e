/*
 * Links the store button to the store and to the player's news: a click opens the store, and the
 * badge follows the counts of unlocked food, decor and plants. It also offers the button as the
 * landing place for things that fly into the inventory.
 */
#include "shop/view/store/store_button.h"

namespace view::store {

void StoreButtonMediator::init() {
    view_->storeButton()->clicked.add(this, [this] { store_->show(); });
    // Premium things don't call the player: he looks for them himself.
    for (const auto& each :
         {badges_->unlockedFood(), badges_->unlockedDecor(), badges_->unlockedPlants()}) {
        each->propertyChangedSignal().add(this, [this] { showNews(); });
    }
    // The signals report later changes, so the first state is drawn here.
    showNews();
    targets_->add(this, [this](module::display::flyaway::IFlyAwayTargetRequest& request) {
        // Requests for other drop groups are left unanswered.
        if (request.flyAwayDropTargetGroup() == "inventory") request.register_(this);
    });
}

DisplayObject* StoreButtonMediator::getFlyAwayDisplayObjectTarget(const std::string&) {
    // At a friend's there is no store.
    if (friends_->currentFriend()) return view_->closeFriendLocationButtonView();
    return view_->storeButton();
}

void StoreButtonMediator::showNews() {
    view_->storeNotifyIcon()->setVisible(badges_->unlockedFood()->notifyCount() > 0 ||
                                         badges_->unlockedDecor()->notifyCount() > 0 ||
                                         badges_->unlockedPlants()->notifyCount() > 0);
}

}  // namespace view::store
