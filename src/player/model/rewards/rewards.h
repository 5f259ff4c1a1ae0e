#pragma once

#include <map>

#include "platform/core/injector.h"
#include "services/model/journal/event_context.h"
#include "services/model/profile/currency.h"

namespace model::inventory {
class InventoryItemAsset;
}

namespace model::rewards {

using EventContext = Ref<journal::IEventContext>;
using profile::Currency;

/// Is told by the commands of a script what they would give.
class IRewardsRequest : public virtual Object {
public:
    virtual void changeCoins(Currency* currency, int amount, const EventContext& context) = 0;
    virtual void giveInventoryItem(const Ref<inventory::InventoryItemAsset>& item, int amount,
                                   const EventContext& context) = 0;
};

/// Counts what a script would give, without running it. An item counts as what its own "give"
/// scripts would give.
class Rewards final : public IRewardsRequest {
public:
    explicit Rewards(Inject in) : injector_(in.injector()) {}

    void changeCoins(Currency* currency, int amount, const EventContext&) override {
        coins_[currency] += amount;
    }
    void giveInventoryItem(const Ref<inventory::InventoryItemAsset>& item, int amount,
                           const EventContext& context) override;

    int getCoinsChange(Currency* currency) const {
        return coins_.contains(currency) ? coins_.at(currency) : 0;
    }

private:
    Injector& injector_;
    std::map<Currency*, int> coins_;
};
using IRewards = Rewards;

}  // namespace model::rewards
