#pragma once

#include <string>

#include "platform/core/context.h"
#include "platform/core/logger.h"
#include "services/model/journal/event_context.h"
#include "services/model/profile/currency.h"
#include "utils/binding/notify_property_changed.h"
#include "utils/binding/value_change.h"

namespace model::dataStorage {
class DataStorage;
struct UserCoinsRecord;
template <class Record>
class KeptRow;
}  // namespace model::dataStorage
namespace model::displayImage {
class IImage;
}

namespace model::profile {

using journal::IEventContext;
class CurrencyImagesAssetsList;

/// A counter of the player that never falls below 0: a row of the table `UserCoins`. It tells of
/// "amount" and "displayAmount", also when another device has changed it.
class CustomCoins : public ObservableObject {
public:
    CustomCoins(Inject in, std::string name, int defaultValue);
    void init() override;

    int amount() const { return amount_; }
    bool canTake(int amount) const { return amount <= amount_; }

    // A negative amount is an error, and so are taking more than there is and a missing context.
    void give(int amount, const Ref<IEventContext>& context);
    void take(int amount, const Ref<IEventContext>& context);
    void setAmount(int amount, const Ref<IEventContext>& context);

    /// What the screen shows: a reward is paid at once, but counts there only when it has landed.
    int displayAmount() const;
    /// Keeps so much out of `displayAmount` until the handle is released.
    Ref<ISuspended> suspendSum(int amount);

    const PropertyTable* properties() const override;

protected:
    virtual void changed(const ValueChange&, const Ref<IEventContext>&) {}

private:
    void tellAmount();
    void checkChange(int amount, const Ref<IEventContext>& context) const;

    const std::string name_;
    Ref<ILogger> logger_;
    Ref<dataStorage::DataStorage> storage_;
    dataStorage::KeptRow<dataStorage::UserCoinsRecord>* row_ = nullptr;
    int amount_;
    int64_t suspendedAmount_ = 0;
};
using ICustomCoins = CustomCoins;

/// The amount of a currency has changed, and why.
class NtfCoinsChanged final
    : public Notice<Currency*, const ValueChange&, const Ref<IEventContext>&> {};

/// What the player has of one currency.
class Coins final : public CustomCoins {
public:
    Coins(Inject in, Currency* currency, int defaultValue);

    Currency* currency() const { return currency_; }

    /// The picture of so many of them, as an item and in a set of the bank.
    Ref<displayImage::IImage> inventoryImageOf(int amount) const;
    Ref<displayImage::IImage> bankSetImageOf(int amount) const;

private:
    void changed(const ValueChange& change, const Ref<IEventContext>& context) override;

    Currency* const currency_;
    Ref<CurrencyImagesAssetsList> images_;
    Ref<NtfCoinsChanged> coinsChanged_;
};
using ICoins = Coins;

}  // namespace model::profile
