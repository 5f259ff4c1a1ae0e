#pragma once

#include <string>

#include "platform/core/context.h"
#include "services/model/service/service.h"
#include "services/model/variables/variables.h"
#include "shop/model/bank/bank_product.h"

namespace model::subscriptions {

/// How the player stands with a subscription, as the server says.
struct BankSubscription final : public virtual Object {
    /// "buy", "wait" for the next goods, or "get" them.
    std::string state;
    /// Until the next goods, in seconds.
    double timer = 0;
};

/// The player's subscriptions. The server keeps them; this asks anew whenever somebody wants
/// products of the bank.
class BankSubscriptions final : public virtual Object {
public:
    explicit BankSubscriptions(Inject in) : injector_(in.injector()), service_(in.optional()) {}

    void loadSubscriptions();
    /// Succeeds with a `BankSubscription`, or null when the player has none of that product.
    Ref<IAsyncResult> getSubscription(const bank::IBankProductView& product) const;

    /// Asks the server for the goods of the day, and gives them. Fails when it refuses, or when its
    /// answer was lost: then the player can ask again, and gets them once.
    Ref<IAsyncResult> collect(const Ref<bank::IBankProduct>& product);

private:
    void ask(const Ref<bank::IBankProduct>& product, const std::string& claim,
             const Ref<IPromise>& collected);
    /// What was asked for and not answered: a name for each product, by which the server knows that
    /// it is asked again.
    variables::IVariables& claims() const;

    Injector& injector_;
    Ref<service::IService> service_;
    /// The server's list.
    Ref<IAsyncResult> current_;
};
using IBankSubscriptions = BankSubscriptions;

/// Why the player gets the crystals that come once, with the purchase of a subscription.
class SubscriptionRewardEventContext final : public journal::IEventContext {
public:
    SubscriptionRewardEventContext() : IEventContext("subscription") {}
};

class SubscriptionsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::subscriptions
