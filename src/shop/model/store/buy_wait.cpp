/*
 * Sells an item that cuts a running wait short, with both listeners comparing the item's asset to
 * tell this order from others. When the order is requested, a watch on the wait begins that
 * cancels the order once the wait stops running. When the purchase succeeds, the watch is ended
 * first and end() is called after it.
 */
#include "shop/model/store/buy_wait.h"

#include "player/model/inventoryExchange/inventory_exchange.h"
#include "utils/binding/value_handle.h"

namespace model::store {
namespace {

/// Listens until the purchase has its result.
class WaitPurchase final : public virtual Object {
public:
    /// Refuses it as soon as the wait is over.
    Ref<OnTriggered> refusal;
};

}  // namespace

Ref<inventory::IBuyRequest> buyWait(Injector& injector, const Ref<inventory::IInventoryItem>& item,
                                    const Ref<timers::ITimerView>& wait, std::function<void()> end,
                                    const Ref<text::ITextItem>& question) {
    using namespace inventoryExchange;
    const auto purchase = make<WaitPurchase>();
    // Both listeners are added before the request is made below, so they can't miss what it sets
    // off.
    injector.get<NtfInventoryItemBuyRequest>()->add(
        purchase.get(),
        [purchase = purchase.get(), bought = item->asset(), wait](IInventoryItemBuyRequest& order) {
            if (order.inventoryItem() != bought) return;
            purchase->refusal = onValueHandled(
                purchase, wait, "isRunning", [](bool runs) { return !runs; },
                [order = Ref(&order)] { order->dispatchResult(PurchaseResult::CANCEL); });
        });
    injector.get<NtfInventoryItemBuySuccess>()->add(
        purchase.get(), [purchase = purchase.get(), bought = item->asset(),
                         end = std::move(end)](const IInventoryItemBuySuccess& order) {
            if (order.inventoryItem() != bought) return;
            // Released before end(), which may stop the wait: the watch would then cancel an order
            // that has gone through.
            if (purchase->refusal) purchase->refusal->release();
            end();
        });
    const auto exchange = injector.get<IInventoryExchange>();
    const auto request = question ? item->buyWithCustomDescription(*exchange, 1, question)
                                  : item->buyRequest(*exchange, 1);
    // The handler does nothing but hold the purchase, since the listeners have just its bare
    // pointer.
    request->handle(nullptr, [purchase](IPurchaseResult&) {});
    return request;
}

}  // namespace model::store
