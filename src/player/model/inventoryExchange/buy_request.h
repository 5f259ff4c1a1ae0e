#pragma once

#include <functional>
#include <string>
#include <utility>

#include "platform/core/injector.h"
#include "services/model/profile/currency.h"

namespace model::inventory {
class IInventoryItem;
}
namespace model::text {
class ITextItem;
}

namespace model::inventoryExchange {

class InventoryExchange;
using IInventoryExchange = InventoryExchange;

/// How a purchase ended.
class IPurchaseResult : public virtual Object {
public:
    virtual bool success() const = 0;
};

class PurchaseResult final : public Enum<PurchaseResult>, public IPurchaseResult {
public:
    static Constant OK, CANCEL, ITEM_IS_LOCKED, FOOD_BOARD_IS_FULL, NOT_FOR_SALE, ERROR;
    using Enum::Enum;

    bool success() const override { return this == OK; }
};
inline PurchaseResult::Constant PurchaseResult::OK = define("ok");
inline PurchaseResult::Constant PurchaseResult::CANCEL = define("cancel");
inline PurchaseResult::Constant PurchaseResult::ITEM_IS_LOCKED = define("item_is_locked");
inline PurchaseResult::Constant PurchaseResult::FOOD_BOARD_IS_FULL = define("food_board_is_full");
inline PurchaseResult::Constant PurchaseResult::NOT_FOR_SALE = define("not_for_sale");
/// Something threw on the way.
inline PurchaseResult::Constant PurchaseResult::ERROR = define("error");

class NotEnoughMoney final : public IPurchaseResult {
public:
    explicit NotEnoughMoney(profile::Currency* lacking) : currency(lacking) {}
    bool success() const override { return false; }

    profile::Currency* const currency;
};

/// A purchase in the hands of whoever began it. It always gets its result, once.
class BuyRequest final : public virtual Object {
public:
    using Handler = std::function<void(IPurchaseResult&)>;

    /// `result` is given for a purchase that is over before it began.
    explicit BuyRequest(Ref<IPurchaseResult> result = nullptr) : result_(std::move(result)) {}

    /// Calls `handler` once with the result, at once when there is one, unless `owner` ends before.
    void handle(Object* owner, Handler handler);
    /// For whoever carries it out. A second result is an error.
    void setResult(const Ref<IPurchaseResult>& result);

private:
    Ref<IPurchaseResult> result_;
    Signal<IPurchaseResult&> waiting_;
};
using IBuyRequest = BuyRequest;
using BuyRequestProxy = BuyRequest;

/// What the player is about to buy.
struct Purchase {
    Ref<IInventoryExchange> exchange;
    Ref<inventory::IInventoryItem> item;
    int amount = 1;
    Ref<text::ITextItem> description;

    /// Buys it: the player has agreed.
    Ref<IBuyRequest> make() const;
};

/// A `Command` that stands before a purchase: it asks the player, or tells him why not.
class IInventoryExchangeConformCommand : public virtual Object {
public:
    virtual Ref<IBuyRequest> getBuyRequest() const = 0;
};

/// What stands before a purchase of things of one category. The module that has the window maps it:
///
///     map<IBuyConfirmation>(InventoryCategory::DECOR->factoryName())
///         .toSingleton<BuyConfirmation<ShowInventoryItemBuyConfirmWindow>>();
class IBuyConfirmation : public virtual Object {
public:
    virtual Ref<IBuyRequest> ask(const Purchase& purchase) = 0;
};

/// Runs an `IInventoryExchangeConformCommand`, made of the purchase.
template <class Confirmation>
class BuyConfirmation final : public IBuyConfirmation {
public:
    explicit BuyConfirmation(Inject in) : injector_(in.injector()) {}

    Ref<IBuyRequest> ask(const Purchase& purchase) override {
        const auto command = injector_.create<Confirmation>(purchase);
        command->execute();
        return command->getBuyRequest();
    }

private:
    Injector& injector_;
};

}  // namespace model::inventoryExchange
