#pragma once

#include "platform/core/context.h"
#include "player/model/inventory/inventory_item.h"
#include "player/model/inventoryExchange/buy_request.h"

namespace model::inventoryExchange {

using inventory::IInventoryItem;
using inventory::InventoryItemAsset;

/// A purchase that is about to be paid. Whoever hears of it may refuse it, or hold it for a while.
class InventoryItemBuyRequest final : public SuspendedTrigger {
public:
    InventoryItemBuyRequest(Ref<InventoryItemAsset> item, int amount, Ref<price::IPrice> price)
        : item_(std::move(item)), amount_(amount), price_(std::move(price)) {}

    const Ref<InventoryItemAsset>& inventoryItem() const { return item_; }
    int amout() const { return amount_; }
    /// Of all units together.
    const Ref<price::IPrice>& price() const { return price_; }

    /// Refuses it. The first refusal counts, as soon as nobody holds the purchase.
    void dispatchResult(const Ref<IPurchaseResult>& result) {
        if (result_->success()) result_ = result;
    }
    const Ref<IPurchaseResult>& result() const { return result_; }

private:
    const Ref<InventoryItemAsset> item_;
    const int amount_;
    const Ref<price::IPrice> price_;
    Ref<IPurchaseResult> result_ = PurchaseResult::OK;
};
using IInventoryItemBuyRequest = InventoryItemBuyRequest;
using IInventoryItemBuySuccess = InventoryItemBuyRequest;

/// A purchase that failed, and why.
class PurchaseOperation final : public virtual Object {
public:
    PurchaseOperation(Ref<InventoryItemAsset> item, Ref<IPurchaseResult> result)
        : item_(std::move(item)), result_(std::move(result)) {}

    const Ref<InventoryItemAsset>& inventoryItemAsset() const { return item_; }
    const Ref<IPurchaseResult>& result() const { return result_; }
    bool success() const { return result_->success(); }
    /// The currency that was short; null when it failed for another reason.
    profile::Currency* lacking() const;

private:
    const Ref<InventoryItemAsset> item_;
    const Ref<IPurchaseResult> result_;
};
using IPurchaseOperation = PurchaseOperation;

class NtfInventoryItemBuyRequest final : public Notice<IInventoryItemBuyRequest&> {};
/// What its listeners change is saved together with the coins and the item.
class NtfInventoryItemBuySuccess final : public Notice<IInventoryItemBuySuccess&> {};
class NtfInventoryItemBuyFailure final : public Notice<IPurchaseOperation&> {};

/// Approves a failure for lack of that currency: `command<NtfInventoryItemBuyFailure, Help, …>`.
template <profile::Currency::Constant& currency>
class IsNotEnough final : public Guard {
public:
    explicit IsNotEnough(Inject in) : failure_(in) {}
    bool approve() override { return failure_->lacking() == currency; }

private:
    Ref<IPurchaseOperation> failure_;
};
using IsNotEnoughCommonCurrency = IsNotEnough<profile::Currency::COMMON>;
using IsNotEnoughSilverKeys = IsNotEnough<profile::Currency::SILVER_KEY>;

/// Sells items for coins and keys. The price and the item are saved as one step.
class InventoryExchange final : public virtual Object {
public:
    explicit InventoryExchange(Inject in) : injector_(in.injector()) {}

    /// Unless somebody holds the purchase, it is over when this returns.
    Ref<IBuyRequest> buyItem(const Ref<IInventoryItem>& item, int amount);

private:
    Injector& injector_;
};

class InventoryExchangeConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::inventoryExchange
