/*
 * Passes the result of a purchase to those who wait for it, whether they ask before or after it
 * arrives.
 */
#include "player/model/inventoryExchange/buy_request.h"

#include "player/model/inventoryExchange/inventory_exchange.h"
#include "utils/errors.h"

namespace model::inventoryExchange {

void BuyRequest::handle(Object* owner, Handler handler) {
    if (result_) return handler(*result_);
    // A handler that throws mustn't leave the others waiting.
    waiting_.addOnce(owner, [handler = std::move(handler)](IPurchaseResult& result) {
        uncaught::guard([&] { handler(result); });
    });
}

void BuyRequest::setResult(const Ref<IPurchaseResult>& result) {
    if (result_) throw IllegalOperationError("already has result");
    // Kept before the dispatch, so a handler that calls `handle` again is answered at once instead
    // of waiting for the signal.
    result_ = result;
    waiting_.dispatch(*result);
}

Ref<IBuyRequest> Purchase::make() const {
    return item->buyRequest(*exchange, amount);
}

}  // namespace model::inventoryExchange
