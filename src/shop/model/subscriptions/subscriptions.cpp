/*
 * Loads the player's subscriptions from the server and collects their goods. A request for the
 * bank's products starts loadSubscriptions(), whose pending list getSubscription() then searches
 * for one product. collect() stores a claim, has it saved, and only then lets ask() turn to the
 * server. The claim is deleted once the server has said yes or no; until then getSubscription()
 * reports the goods as ready to get, and a new attempt uses the same claim.
 */
#include "shop/model/subscriptions/subscriptions.h"

#include "platform/system/machine.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/dataStorage/save_request.h"
#include "shop/model/bank/bank.h"
#include "utils/async/async_results.h"
#include "utils/errors.h"
#include "utils/workflow/finally.h"

namespace model::subscriptions {
namespace {

constexpr const char* CLAIMS = "subscriptionClaims";

class LoadBankSubscriptions final : public Command {
public:
    explicit LoadBankSubscriptions(Inject in) : subscriptions_(in) {}
    void execute() override { subscriptions_->loadSubscriptions(); }

private:
    Ref<IBankSubscriptions> subscriptions_;
};

}  // namespace

void BankSubscriptions::loadSubscriptions() {
    // Without a service current_ stays null, and getSubscription() answers with an error instead
    // of waiting.
    if (!service_) return;
    const auto query = service_->resource("billing/subscriptions/get")->get()->forced();
    const auto reply = make<service::ServiceAsyncResult>(query);
    // Each load replaces current_. Those who asked earlier keep the result they were given, and
    // later calls use the new one.
    current_ = make<AsyncResult>([reply](const Ref<IPromise>& promise) {
        reply->handle(nullptr, [promise](const Value& error, const Value& answer) {
            const ValueRecord* result = service::resultOf(answer);
            const Value list = result ? result->get("subscriptions") : Value();
            // An answer without a list is a failure even when the call reported no error; the
            // answer itself is then passed on as the error.
            if (!list.list()) return promise->error(error.isNone() ? answer : error);
            promise->complete(list);
        });
    });
}

Ref<IAsyncResult> BankSubscriptions::getSubscription(const bank::IBankProductView& product) const {
    if (!current_) return FaultedAsyncResult::ERROR;
    const std::string id = product.productId();
    // Whether a claim is open is read now, at the call, and not when the list arrives. The list
    // must still load, though, before even an open claim is reported.
    return make<MappedAsyncResult>(current_, [id, asked = claims().hasKey(id)](const Value& list) {
        const auto subscription = make<BankSubscription>();
        if (asked) {
            // Goods were asked for, and no answer came. Whatever the server says by now, the player
            // may not have got them.
            subscription->state = "get";
            return Value(subscription);
        }
        for (const Value& each : list.list()->items) {
            const ValueRecord* row = each.record();
            // Rows that aren't records are skipped, and the first row with this product's id is
            // taken.
            if (!row || row->get("product_id") != id) continue;
            subscription->state = row->get("state").toText();
            const double seconds = row->get("timer").toNumber();
            // NaN would spoil the timer that is started with this value, so it becomes 0.
            subscription->timer = std::isnan(seconds) ? 0 : seconds;
            return Value(subscription);
        }
        // Null is a success here: the list was read, and the product isn't in it.
        return Value(nullptr);
    });
}

Ref<IAsyncResult> BankSubscriptions::collect(const Ref<bank::IBankProduct>& product) {
    // A claim left from an unanswered attempt is read back and used again; the new id is written
    // only when there is none.
    const std::string claim = claims().readOrWriteString(product->productId(), machine::uniqueId());
    const auto collected = make<PromiseResult>();
    // The server gives the goods once for each claim, so the next start must know this one.
    injector_.get<dataStorage::NtfRequestSave>()->thenDo(
        this, [this, product, claim, collected] { ask(product, claim, collected); },
        [collected] { collected->error(errorValue(SilentError("The disk refuses the claim"))); });
    return collected;
}

void BankSubscriptions::ask(const Ref<bank::IBankProduct>& product, const std::string& claim,
                            const Ref<IPromise>& collected) {
    const std::string id = product->productId();
    const auto query = service_->resource("billing/subscriptions/reward")
                           ->get()
                           ->param("product_id", id)
                           ->param("claim", claim)
                           ->forced();
    const auto give = [this, id, product](const Ref<IPromise>& promise, const Value&,
                                          const Value& answer) {
        const ValueRecord* result = service::resultOf(answer);
        const Value success = result ? result->get("success") : Value();
        // Anything but true or false counts as no answer. The claim stays, so the next collect()
        // asks about the same goods and can't earn them twice.
        if (!success.isBool()) return promise->error("no answer");

        const auto together = injector_.get<dataStorage::IDataStorage>()->beginTransaction(this);
        // Runs when the lambda ends, after the goods are given and the claim is deleted. Both so
        // fall into one transaction, and neither is stored without the other.
        const Finally save([&] { together->release(); });
        if (success.toBool()) {
            const auto nothing = make<ValueRecord>();
            injector_.get<bank::IBank>()->produce(make<bank::BankTransaction>("", product, nothing),
                                                  nothing);
        }
        // Deleted after a refusal too, so that the next attempt starts with a claim of its own.
        claims().deleteKey(id);
        success.toBool() ? promise->complete(true) : promise->error("refused");
    };
    make<service::ServiceAsyncResult>(query)->handle(this, promiseCall(collected, give));
}

variables::IVariables& BankSubscriptions::claims() const {
    return *injector_.get<variables::IVariables>(CLAIMS);
}

void SubscriptionsConfig::configure() {
    injector().ensure<dataStorage::NtfRequestSave>();
    // claims() looks the variables up under this same name, so the two must agree.
    variables::VariablesProvider::mapToInjector(injector(), CLAIMS);
    map<IBankSubscriptions>().toSingleton();
    command<bank::NtfRequestBankProducts, LoadBankSubscriptions>();
}

}  // namespace model::subscriptions
