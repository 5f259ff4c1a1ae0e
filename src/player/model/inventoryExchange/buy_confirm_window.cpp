/*
 * Turns the player's answer to a confirm window into the result of the window's own request,
 * buying only on success and cancelling otherwise.
 */
#include "player/model/inventoryExchange/buy_confirm_window.h"

#include "screens/view/windows/window.h"

namespace model::inventoryExchange {

using view::WindowResult;

void ShowInventoryItemBuyConfirmWindowAbstract::onWindowResult(const Value& result) {
    // The flag lets only the first answer count, since a second `setResult` throws.
    if (std::exchange(answered_, true)) return;
    if (result != WindowResult::SUCCESS) return request_->setResult(PurchaseResult::CANCEL);
    purchase_.make()->handle(
        nullptr, [request = request_](IPurchaseResult& bought) { request->setResult(&bought); });
}

void ShowInventoryItemBuyConfirmWindowAbstract::onRelaseAssets() {
    if (!std::exchange(answered_, true)) request_->setResult(PurchaseResult::CANCEL);
}

}  // namespace model::inventoryExchange
