#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "platform/core/context.h"
#include "screens/view/windows/offer_handle.h"
#include "shop/model/bank/bank_product.h"
#include "utils/request/request.h"

namespace model::bank {

using Products = std::vector<Ref<IBankProduct>>;

/// Asks the stores for their products. One that needs time suspends the request.
class BankItemsRequest final : public Request {
public:
    /// For one product; an empty id is all.
    explicit BankItemsRequest(std::string productId) : productId_(std::move(productId)) {}

    /// Whether it is about that product.
    bool filter(const std::string& id) const { return productId_.empty() || id == productId_; }
    void addItem(Ref<IBankProduct> product) { items_.push_back(std::move(product)); }
    const Products& items() const { return items_; }

private:
    const std::string productId_;
    Products items_;
};
using IBankProductsRequest = BankItemsRequest;
class NtfRequestBankProducts final : public Notice<IBankProductsRequest&> {};

/// A purchase that has begun, and how it ends.
struct StartedTransaction {
    Ref<IBankProduct> product;
    Ref<IAsyncResult> result;
};
using IStartedTransaction = StartedTransaction;

/// A purchase whose goods are due.
class BankTransaction final : public virtual Object {
public:
    BankTransaction(std::string order, Ref<IBankProduct> item, Ref<ValueRecord> additional)
        : orderId(std::move(order)),
          bankItem(std::move(item)),
          additionalArgs(std::move(additional)) {}

    /// Empty for the daily goods of a subscription.
    const std::string orderId;
    const Ref<IBankProduct> bankItem;
    /// What the store said of it, for the statistics.
    const Ref<ValueRecord> additionalArgs;
};
using IBankTransaction = BankTransaction;

/// The goods have been given. The second is what the server knows of the order.
class NtfBankProductProduced final : public Notice<IBankTransaction&, const Ref<ValueRecord>&> {};

/// A product that was asked for by its id. Until its store has answered it shows what it was when
/// the player last saw it, and can't be bought.
class IAsyncBankProduct : public virtual IBankProduct {
public:
    /// The stores have answered, whether they have it or not.
    virtual Ref<ITrigger> ready() const = 0;
};

/// Where real money buys crystals and sets. It knows no store itself: those answer
/// `NtfRequestBankProducts`.
class Bank final : public virtual Object {
public:
    explicit Bank(Inject in);

    /// Succeeds with a `ValueList` of the products of a category, or of all, without subscriptions.
    Ref<IAsyncResult> getBankItems(const BankItemCategory* category = nullptr);
    Ref<IAsyncBankProduct> getProduct(const std::string& productId);
    /// A purchase of one of these products has begun.
    Signal<const IStartedTransaction&> onTransactionStarted;

    /// Gives the goods. They are the player's when this returns, and nothing is given when it
    /// throws; the result comes when he has seen them.
    Ref<IAsyncResult> produce(const Ref<IBankTransaction>& transaction,
                              const Ref<ValueRecord>& orderData);
    Signal<IBankTransaction&> onTransactionProduced;

    Ref<view::IOfferHandle> display();

private:
    Ref<IAsyncResult> requestProducts(const std::string& productId);

    Injector& injector_;
    Ref<NtfRequestBankProducts> request_;
    Ref<NtfBankProductProduced> produced_;
    Ref<drop::IDrop> drop_;
};
using IBank = Bank;

class BankConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::bank
