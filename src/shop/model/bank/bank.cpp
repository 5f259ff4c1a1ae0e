/*
 * Collects products from the stores, opens the bank window and hands out the goods of a purchase.
 * A query goes out as one request that the stores fill; its answer is cached by product and
 * wrapped in offered products for the callers. A finished purchase comes in through produce, which
 * tells the listeners, gives the rewards and at last sends the notice that they were given. The
 * commands open the bank on request, or when an order costs more crystals than the player has.
 */
#include "shop/model/bank/bank.h"

#include <algorithm>

#include "level/model/gameLevels/levels_assets.h"
#include "player/model/inventoryExchange/inventory_exchange.h"
#include "player/model/profile/coins_are_short.h"
#include "player/model/profile/profile.h"
#include "screens/view/application/application_view.h"
#include "shop/model/bank/bank_assets.h"
#include "shop/model/bank/offered_product.h"
#include "shop/model/billing/billing_statistic.h"
#include "shop/model/subscriptions/subscriptions.h"
#include "shop/view/bank/bank_cards.h"
#include "shop/view/bank/bank_view.h"
#include "utils/async/async_results.h"

namespace model::bank {
namespace {

/// Why the player gets the goods of a product.
class BankProduceContext final : public journal::IEventContext {
public:
    // Order and product id go into the event, so that the rewards given can be traced to their
    // purchase.
    explicit BankProduceContext(const IBankTransaction& transaction)
        : IEventContext("bankProduce", {{"order", transaction.orderId},
                                        {"product", transaction.bankItem->productId()}}) {}
};

/// Levels give rewards in the same format.
class LevelRewardsReader final : public gameLevels::ILevelRewardsReader {
public:
    Ref<rewards::IDisplayRewards> read(assets::IAssetsContainer& container,
                                       XmlElement& level) override {
        // The asset is built only to parse the Reward children; the reference to its rewards is
        // all that is kept.
        return make<WebBankProductAsset>(container, level)->displayRewards;
    }
};

class ShowBankScreen final : public Command {
public:
    explicit ShowBankScreen(Inject in) : bank_(in) {}
    void execute() override { bank_->display(); }

private:
    Ref<IBank> bank_;
};

/// A purchase for more crystals than the player has waits while he is in the bank.
class ShowBankIfNotAnotherSpecialCoins final : public Command {
public:
    explicit ShowBankIfNotAnotherSpecialCoins(Inject in) : order_(in), profile_(in), bank_(in) {}

    void execute() override {
        const price::IPrice& price = *order_->price();
        // Orders in another currency, and those the player can already pay, go on without the
        // bank.
        if (price.currency() != profile::Currency::SPECIAL ||
            profile_->coins(profile::Currency::SPECIAL)->canTake(price.amount())) {
            return;
        }
        // The order is held before the bank opens and released after two things in turn: the
        // bank's result, then the end of the last purchase begun there. Both handlers ignore how
        // it ended, so a failed purchase releases the order too. If the player buys nothing,
        // purchase_ is still the succeeded result it began with.
        const Ref<ISuspended> wait = order_->suspend(this);
        bank_->onTransactionStarted.add(
            this, [this](const IStartedTransaction& started) { purchase_ = started.result; });
        // The reference to the command keeps it, and with it purchase_, alive until the bank has
        // its result.
        bank_->display()->result()->handle(nullptr, [self = Ref(this), wait](auto&&...) {
            self->purchase_->handle(nullptr, [wait](auto&&...) { wait->release(); });
        });
    }

private:
    Ref<inventoryExchange::IInventoryItemBuyRequest> order_;
    Ref<profile::IProfile> profile_;
    Ref<IBank> bank_;
    /// The last purchase that the player has begun in the bank.
    Ref<IAsyncResult> purchase_ = SuccessedAsyncResult::TRUE;
};

}  // namespace

Bank::Bank(Inject in) : injector_(in.injector()), request_(in), produced_(in), drop_(in) {}

// Sends the request to the stores first and then returns a result that settles when the request
// completes: with an error if it was aborted, otherwise with the list of what the stores added.
// That list is empty if none has the product.
Ref<IAsyncResult> Bank::requestProducts(const std::string& productId) {
    const auto request = make<BankItemsRequest>(productId);
    request_->call(*request);
    return make<AsyncResult>([request](const Ref<IPromise>& promise) {
        // The handler belongs to the request, so it takes a plain pointer; a counted reference
        // would make the request hold itself. The enclosing function holds the counted one.
        request->addCompleteHandler(nullptr, [request = request.get(), promise] {
            if (request->isAborted()) return promise->error("aborted");
            promise->complete(
                Value::makeList({request->items().begin(), request->items().end()}));
        });
    });
}

Ref<IAsyncResult> Bank::getBankItems(const BankItemCategory* category) {
    return make<MappedAsyncResult>(requestProducts({}), [self = Ref(this), category](
                                                            const Value& found) {
        const auto cache = self->injector_.get<BankProductCache>();
        std::vector<Value> products;
        for (const Value& each : found.list()->items) {
            const Ref<IBankProduct> product = each.object<IBankProduct>();
            // Cached before the filters below, so that subscriptions and products of other
            // categories are remembered as well.
            cache->put(*product);
            if (product->inCategory(BankItemCategory::SUBSCRIPTION)) continue;
            if (category && !product->inCategory(category)) continue;
            const auto offered = make<OfferedProduct>(self, product->productId());
            offered->setProduct(product);
            products.push_back(Ref<IBankProduct>(offered));
        }
        return Value::makeList(products);
    });
}

// Returns at once with a product that is filled in later. The answer of the stores, even an empty
// or failed one, reaches it through setProduct, with null when no product has this id.
Ref<IAsyncBankProduct> Bank::getProduct(const std::string& productId) {
    const auto offered = make<OfferedProduct>(this, productId);
    const auto cache = injector_.get<BankProductCache>();
    requestProducts(productId)->handle(
        offered.get(), [offered = offered.get(), cache](const Value&, const Value& found) {
            Ref<IBankProduct> product;
            const std::vector<Value> none;
            // A failed request brings no list, and the empty one stands in for it.
            for (const Value& each : found.list() ? found.list()->items : none) {
                auto* candidate = each.object<IBankProduct>();
                // The first product with the id wins, should several stores offer it.
                if (!product && candidate->productId() == offered->productId()) product = candidate;
            }
            // Without an answer the cache keeps what it had.
            if (product) cache->put(*product);
            offered->setProduct(product);
        });
    // The handler above may already have run if the stores answered at once. The remembered
    // product is used only while there is no bank id.
    if (offered->bankId().empty()) offered->standBy(*cache);
    return offered;
}

Ref<IAsyncResult> Bank::produce(const Ref<IBankTransaction>& transaction,
                                const Ref<ValueRecord>& orderData) {
    // A listener that fails mustn't cost the player his goods: he has paid.
    uncaught::guard([&] { onTransactionProduced.dispatch(*transaction); });
    const auto context = make<BankProduceContext>(*transaction);
    // If this throws, the notice below is never sent. The listeners above have been told by then,
    // so they can't take the goods as given.
    const auto given = transaction->bankItem->displayRewards()->give(context, *drop_);
    return make<AsyncResultProxy>(
        given, this, [this, transaction, orderData](const Value& error, const Value&) {
            // Sent only when giving ended without an error, which is after the drop has been shown
            // and not when the goods are booked.
            if (error.isNone()) produced_->call(*transaction, orderData);
        });
}

Ref<view::IOfferHandle> Bank::display() {
    // Each call creates a new view and offers it to the queue of windows.
    return view::offer(injector_.get<view::IApplicationView>()->windowsQueue(),
                       injector_.create<view::bank::BankView>());
}

void BankConfig::configure() {
    injector().ensure<NtfRequestBankProducts>();
    injector().ensure<NtfBankProductProduced>();
    Config::configure<subscriptions::SubscriptionsConfig>();
    command<NtfRequestBankWindow, ShowBankScreen>();
    command<inventoryExchange::NtfInventoryItemBuyRequest, ShowBankIfNotAnotherSpecialCoins>();
    // One instance for all, since getBankItems and getProduct each fetch it from the injector and
    // must see the same products.
    map<BankProductCache>().toSingleton();
    map<IBank>().toSingleton();
    // Lets the levels parse their rewards without knowing the bank's asset types.
    map<gameLevels::ILevelRewardsReader>().toSingleton<LevelRewardsReader>();
    injector().ensure<billing::IBillingStatistic>();

    mediator<view::bank::BankView, view::bank::BankMediator>();
}

}  // namespace model::bank
