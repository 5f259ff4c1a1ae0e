#include "shop/model/subscriptions/subscriptions.h"

#include "shop/model/bank/bank.h"
#include "utils/async/async_results.h"

namespace model::subscriptions {
namespace {

class LoadBankSubscriptions final : public Command {
public:
    explicit LoadBankSubscriptions(Inject in) : subscriptions_(in) {}
    void execute() override { subscriptions_->loadSubscriptions(); }

private:
    Ref<IBankSubscriptions> subscriptions_;
};

}  // namespace

void BankSubscriptions::loadSubscriptions() {
    if (!service_) return;
    const auto query = service_->resource("billing/subscriptions/get")->get()->forced();
    const auto reply = make<service::ServiceAsyncResult>(query);
    current_ = make<AsyncResult>([reply](const Ref<IPromise>& promise) {
        reply->handle(nullptr, [promise](const Value& error, const Value& answer) {
            const ValueRecord* result = service::resultOf(answer);
            const Value list = result ? result->get("subscriptions") : Value();
            if (!list.list()) return promise->error(error.isNone() ? answer : error);
            promise->complete(list);
        });
    });
}

Ref<IAsyncResult> BankSubscriptions::getSubscription(const bank::IBankProductView& product) const {
    if (!current_) return FaultedAsyncResult::ERROR;
    return make<MappedAsyncResult>(current_, [id = product.productId()](const Value& list) {
        for (const Value& each : list.list()->items) {
            const ValueRecord* row = each.record();
            if (!row || row->get("product_id") != id) continue;
            const auto subscription = make<BankSubscription>();
            subscription->state = row->get("state").toText();
            const double seconds = row->get("timer").toNumber();
            subscription->timer = std::isnan(seconds) ? 0 : seconds;
            return Value(subscription);
        }
        return Value(nullptr);
    });
}

void SubscriptionsConfig::configure() {
    map<IBankSubscriptions>().toSingleton();
    command<bank::NtfRequestBankProducts, LoadBankSubscriptions>();
}

}  // namespace model::subscriptions
