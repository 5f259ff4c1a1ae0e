#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "platform/system/store_billing.h"

namespace standalone {

/// Stands in for a store where there is none. It takes no money, and says so on each product.
class StandInStore final : public StoreBilling {
public:
    /// `free` says so in the player's language.
    explicit StandInStore(std::function<std::string()> free) : free_(std::move(free)) {}

    void setDebug(bool) override {}
    void initialize(const std::string& publicKey, const std::vector<std::string>& ids,
                    std::function<void(int, std::string)> done) override;
    std::vector<StoreProduct> products() const override;
    void purchase(const std::string& productId, const std::string& payload,
                  std::function<void(const Answer&)> done) override;
    std::string alreadyOwnedMessage() const override { return "owned"; }
    void forceConsume(const std::string&, std::function<void(bool)> done) override { done(true); }
    bool isAndroid() const override { return false; }

private:
    const std::function<std::string()> free_;
    std::vector<std::string> ids_;
};

}  // namespace standalone
