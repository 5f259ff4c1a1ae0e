#include "shop/model/store/buy_wait.h"

#include "player/model/inventoryExchange/inventory_exchange.h"

namespace model::store {
namespace {

/// Listens until the purchase has its result.
class WaitPurchase final : public virtual Object {};

}  // namespace

Ref<inventory::IBuyRequest> buyWait(Injector& injector, const Ref<inventory::IInventoryItem>& item,
                                    std::function<void()> end,
                                    const Ref<text::ITextItem>& question) {
    using namespace inventoryExchange;
    const auto purchase = make<WaitPurchase>();
    injector.get<NtfInventoryItemBuySuccess>()->add(
        purchase.get(),
        [bought = item->asset(), end = std::move(end)](const IInventoryItemBuySuccess& order) {
            if (order.inventoryItem() == bought) end();
        });
    const auto exchange = injector.get<IInventoryExchange>();
    const auto request = question ? item->buyWithCustomDescription(*exchange, 1, question)
                                  : item->buyRequest(*exchange, 1);
    request->handle(nullptr, [purchase](IPurchaseResult&) {});
    return request;
}

}  // namespace model::store
