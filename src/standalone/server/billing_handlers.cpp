#include <cmath>

#include "standalone/server/handlers.h"
#include "standalone/server/local_day.h"

namespace standalone {
namespace {

/// How many days of goods a product stands for: "…subscription_7". Others have none.
int subscriptionDays(const std::string& productId) {
    const std::string mark = "subscription_";
    const size_t at = productId.find(mark);
    return at == std::string::npos ? 0 : Value(productId.substr(at + mark.size())).toInt();
}

/// The goods of the first day come with the purchase.
void subscribe(LocalServer& server, const std::string& productId) {
    const int days = subscriptionDays(productId);
    if (days == 0) return;
    const LocalDay today;
    server.shelf("subscriptions")
        .set(productId,
             Value::makeRecord({{"lastDay", today.number}, {"end", today.number + days}}));
}

/// No money changes hands here, so every purchase is a good one. One that is asked for again gets
/// the same answer.
Value validate(LocalServer& server, const ServerRequest& request) {
    const std::string& productId = request.segments.at(3);
    const std::string& orderId = request.segments.at(4);
    ValueRecord& orders = server.shelf("orders");
    if (!orders.hasProperty(orderId)) {
        orders.set(orderId, true);
        subscribe(server, productId);
    }
    return Value::makeRecord({{"success", true},
                              {"metaId", "alone-" + orderId},
                              {"orderData", Value::makeRecord({{"orderId", orderId}})}});
}

Value listSubscriptions(LocalServer& server) {
    const LocalDay today;
    std::vector<Value> list;
    for (const auto& [productId, value] : server.shelf("subscriptions").fields()) {
        ValueRecord& each = *value.record();
        if (today.number >= each.get("end").toNumber()) continue;
        const bool due = today.number > notedDay(each, "lastDay").toNumber();
        list.push_back(Value::makeRecord({{"product_id", productId},
                                          {"state", due ? "get" : "wait"},
                                          {"timer", due ? 0 : std::ceil(today.leftMs / 1000)}}));
    }
    return Value::makeRecord({{"subscriptions", Value::makeList(list)}});
}

/// Gives a subscription's goods, once for each day. Whoever asks again for what he has got hears
/// the same: he may have missed the reply.
Value giveSubscription(LocalServer& server, const ServerRequest& request) {
    const LocalDay today;
    const std::string claim = request.param("claim");
    ValueRecord* subscription =
        server.shelf("subscriptions").get(request.param("product_id")).record();
    const bool again = subscription && claim != "" && subscription->get("claim") == claim;
    const bool due = !again && subscription && today.number < subscription->get("end").toNumber() &&
                     today.number > notedDay(*subscription, "lastDay").toNumber();
    if (due) {
        subscription->set("lastDay", today.number);
        subscription->set("claim", claim);
    }
    return Value::makeRecord({{"success", due || again}});
}

}  // namespace

/// The bank's side of the server. It reports no paid orders: none was paid.
void addBillingHandlers(LocalServer& server) {
    server.get("billing/*/validate/*/*/*",
               [&server](const ServerRequest& request) { return validate(server, request); });
    server.get("billing/statistic", [](const ServerRequest&) {
        return Value::makeRecord(
            {{"ordersAmount", 0}, {"totalPaid", 0}, {"lastOrders", Value::makeRecord()}});
    });
    server.get("billing/subscriptions/get",
               [&server](const ServerRequest&) { return listSubscriptions(server); });
    server.get("billing/subscriptions/reward", [&server](const ServerRequest& request) {
        return giveSubscription(server, request);
    });
}

}  // namespace standalone
