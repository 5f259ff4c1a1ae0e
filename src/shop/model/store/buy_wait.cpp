#include "shop/model/store/buy_wait.h"

#include "player/model/inventoryExchange/inventory_exchange.h"

namespace model::store {
namespace {

/// Listens until the purchase has its result.
class WaitPurchase final : public virtual Object {};

}  // namespace

void buyWait(Injector& injector, const Ref<inventory::IInventoryItem>& item,
             std::function<void()> end) {
    using namespace inventoryExchange;
    const auto purchase = make<WaitPurchase>();
    injector.get<NtfInventoryItemBuySuccess>()->add(
        purchase.get(),
        [bought = item->asset(), end = std::move(end)](const IInventoryItemBuySuccess& order) {
            if (order.inventoryItem() == bought) end();
        });
    item->buyRequest(*injector.get<IInventoryExchange>(), 1)
        ->handle(nullptr, [purchase](IPurchaseResult&) {});
}

}  // namespace model::store
