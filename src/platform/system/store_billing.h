#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "platform/core/value.h"

/// What a phone's store sells, in its words and in the player's currency.
struct StoreProduct {
    std::string id;
    std::string title;
    std::string description;
    std::string price;
    std::string currency;
};

/// What the store has written down of a purchase.
struct StorePurchase {
    std::string orderId;
    int billingType = 0;
    std::string developerPayload;
    int purchaseState = 0;
    double purchaseTime = 0;
    std::string purchaseToken;
    std::string signature;

    Value toRecord() const {
        return Value::makeRecord({{"orderId", orderId},
                                  {"billingType", billingType},
                                  {"developerPayload", developerPayload},
                                  {"purchaseState", purchaseState},
                                  {"purchaseTime", purchaseTime},
                                  {"purchaseToken", purchaseToken},
                                  {"signature", signature}});
    }
};

/// The store of the platform, which takes real money. A build that has one maps it. Each call is
/// answered once, later or never.
class StoreBilling : public virtual Object {
public:
    struct Answer {
        int status = 0;
        std::optional<StorePurchase> purchase;
        std::string message;
    };

    /// Whether it writes down what it does. To be said before `initialize`.
    virtual void setDebug(bool debug) = 0;
    /// Status 0 is a failure. After a success `products` has those that the store knows.
    virtual void initialize(const std::string& publicKey, const std::vector<std::string>& ids,
                            std::function<void(int status, std::string message)> done) = 0;
    virtual std::vector<StoreProduct> products() const = 0;

    virtual void purchase(const std::string& productId, const std::string& payload,
                          std::function<void(const Answer&)> done) = 0;
    /// The message of an answer that the player owns the product: an earlier purchase was never
    /// used up.
    virtual std::string alreadyOwnedMessage() const = 0;
    /// Uses a purchase up, so that the product can be bought again.
    virtual void forceConsume(const std::string& productId, std::function<void(bool)> done) = 0;
    virtual bool isAndroid() const = 0;
};
