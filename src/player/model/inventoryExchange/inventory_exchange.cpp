/*
 * Carries out one purchase from the first checks to its result. A command refuses locked or
 * unsellable items, then lets listeners of the request notice refuse or hold the order. Once
 * nobody holds it, the coins are taken and the item is given inside one storage transaction, and
 * the success notice is called before that ends. Results pass through one closing step, which
 * tells failure listeners first and then answers the caller's request. Failures that neither
 * missing coins nor a full food board explain are logged.
 */
#include "player/model/inventoryExchange/inventory_exchange.h"

#include "player/model/inventory/inventory_contexts.h"
#include "player/model/price/prices.h"
#include "player/model/profile/profile.h"
#include "services/model/dataStorage/data_storage.h"
#include "utils/trigger/on_triggered.h"
#include "utils/workflow/finally.h"

namespace model::inventoryExchange {
namespace {

using profile::Currency;

/// One purchase, from the question whether anybody objects to its result.
class BuyInventoryItem final : public Command {
public:
    BuyInventoryItem(Inject in, Ref<IInventoryItem> item, int amount, Ref<BuyRequest> request)
        : item_(std::move(item)),
          order_(make<InventoryItemBuyRequest>(
              item_->asset(), amount, make<price::MultiplePrice>(item_->asset()->price(), amount))),
          request_(std::move(request)),
          profile_(in),
          storage_(in),
          requested_(in),
          succeeded_(in),
          failed_(in) {}

    void execute() override {
        if (item_->locked()) return finish(PurchaseResult::ITEM_IS_LOCKED);
        // An order for 0 units ends here, while a price of 0 passes, so free items can be bought.
        if (!order_->price()->sellable() || order_->price()->amount() < 0 || order_->amout() <= 0) {
            return finish(PurchaseResult::NOT_FOR_SALE);
        }
        if (!uncaught::guard([&] { requested_->call(*order_); })) {
            return finish(PurchaseResult::ERROR);
        }
        // The captured `self` keeps the command alive while a listener holds the order, as
        // `buyItem` doesn't keep it.
        onTriggered(nullptr, order_, [self = Ref(this)] {
            const Ref<IPurchaseResult>& answer = self->order_->result();
            self->finish(answer->success() ? self->trade() : answer);
        });
    }

private:
    /// Whatever a listener or a script throws, the player ends with the coins or with the item.
    Ref<IPurchaseResult> trade() {
        const int cost = order_->price()->amount();
        profile::ICoins& coins = *profile_->coins(order_->price()->currency());
        // Checked only now, because the balance may have changed while the order was held.
        if (!coins.canTake(cost)) return make<NotEnoughMoney>(coins.currency());

        const auto together = storage_->beginTransaction(this);
        const Finally save([&] { together->release(); });
        const auto context = make<inventory::BuyInventoryItemContext>(*item_->asset());
        uncaught::guard([&] { coins.take(cost, context); });
        const int had = item_->amount();
        bool given = false;
        uncaught::guard([&] { given = item_->give(order_->amout(), context); });
        // A throw in `give` leaves `given` false even if the units arrived, so the amount decides
        // too. With 2 before and 5 now the sale stands; with 2 still there the coins go back.
        if (!given && item_->amount() == had) {
            uncaught::guard([&] { coins.give(cost, context); });
            return PurchaseResult::ERROR;
        }
        // Guarded, so a listener that throws can't turn a finished sale into a failure.
        uncaught::guard([&] { succeeded_->call(*order_); });
        return PurchaseResult::OK;
    }

    void finish(const Ref<IPurchaseResult>& result) {
        // Failure listeners run before the request is answered, and a throw from them doesn't keep
        // the answer back.
        if (!result->success()) {
            const auto failure = make<PurchaseOperation>(item_->asset(), result);
            uncaught::guard([&] { failed_->call(*failure); });
        }
        request_->setResult(result);
    }

    const Ref<IInventoryItem> item_;
    const Ref<InventoryItemBuyRequest> order_;
    const Ref<BuyRequest> request_;
    Ref<profile::IProfile> profile_;
    Ref<dataStorage::IDataStorage> storage_;
    Ref<NtfInventoryItemBuyRequest> requested_;
    Ref<NtfInventoryItemBuySuccess> succeeded_;
    Ref<NtfInventoryItemBuyFailure> failed_;
};

// ---- What follows a failure.

/// Approves failures with which nobody can help: neither coins nor room for food were lacking.
class IsPlainFailure final : public Guard {
public:
    explicit IsPlainFailure(Inject in) : failure_(in) {}
    bool approve() override {
        return !failure_->lacking() &&
               failure_->result().get() != PurchaseResult::FOOD_BOARD_IS_FULL;
    }

private:
    Ref<IPurchaseOperation> failure_;
};

class ShowItemBuyFailureWindow final : public Command {
public:
    explicit ShowItemBuyFailureWindow(Inject in) : failure_(in), logger_(in) {}
    void execute() override {
        logger_->warn("By fault with {0}: {1}",
                      {failure_->inventoryItemAsset()->name(), failure_->result()->toString()});
    }

private:
    Ref<IPurchaseOperation> failure_;
    Ref<ILogger> logger_;
};

}  // namespace

Currency* PurchaseOperation::lacking() const {
    // Results of other types make the cast null, and so the currency.
    const auto money = cast<NotEnoughMoney>(result_);
    return money ? money->currency : nullptr;
}

Ref<IBuyRequest> InventoryExchange::buyItem(const Ref<IInventoryItem>& item, int amount) {
    const auto request = make<BuyRequest>();
    // The request may already have its result when it is returned; `handle` covers both cases.
    injector_.create<BuyInventoryItem>(item, amount, request)->execute();
    return request;
}

void InventoryExchangeConfig::configure() {
    injector().ensure<NtfInventoryItemBuyRequest>();
    injector().ensure<NtfInventoryItemBuySuccess>();
    map<IInventoryExchange>().toSingleton();
    command<NtfInventoryItemBuyFailure, ShowItemBuyFailureWindow, IsPlainFailure>();
}

}  // namespace model::inventoryExchange
