/*
 * Answers billing calls from memory, by default before the call returns. initialize keeps the ids
 * from which products makes its list, and purchase picks its answer by the public flags, looking
 * at busy before owned. A test sets those flags before it buys; forceConsume clears owned, so that
 * a purchase after it goes through again.
 */
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/system/store_billing.h"

/// Sells everything. What was paid is owned until it is used up.
class TestStore final : public StoreBilling {
public:
    void setDebug(bool) override {}
    void initialize(const std::string&, const std::vector<std::string>& ids,
                    std::function<void(int, std::string)> done) override {
        ids_ = ids;
        done(1, "");
    }
    std::vector<StoreProduct> products() const override {
        std::vector<StoreProduct> list;
        for (const std::string& each : ids_) list.push_back({each, each, "", "0.99", "EUR"});
        return list;
    }
    void purchase(const std::string&, const std::string&,
                  std::function<void(const Answer&)> done) override {
        // Counts up whatever the answer will be, so no two purchases share a token: token-1, then
        // token-2.
        const std::string token = "token-" + std::to_string(++purchases_);
        const StorePurchase paid{token, 0, "", 0, 0, token, ""};
        if (busy) {
            // Captures copies, because both locals are gone when the test calls this later.
            late = [paid, done] { done({1, paid, ""}); };
            return;
        }
        if (!owned) return done({1, paid, ""});
        done({0, knowsOwned ? std::optional(paid) : std::nullopt, "owned"});
    }
    std::string alreadyOwnedMessage() const override { return "owned"; }
    void forceConsume(const std::string&, std::function<void(bool)> done) override {
        // Runs while owned still has its old value.
        if (consumed) consumed();
        owned = false;
        done(true);
    }
    bool isAndroid() const override { return true; }

    bool owned = false;
    /// Whether it tells of the purchase that it says was made.
    bool knowsOwned = true;
    std::function<void()> consumed;
    /// It takes its time: `late` is its answer.
    bool busy = false;
    std::function<void()> late;

private:
    std::vector<std::string> ids_;
    int purchases_ = 0;
};
