/*
 * Holds the player's counters in memory and mirrors each into a stored row found by its name.
 * Giving and taking end in one setter, which saves the row, tells the observers and then lets a
 * subclass report the change with its context. Rows read from storage go another way and tell only
 * the observers. `init` has to run first, since it creates the row that the setter saves.
 */
#include "player/model/profile/coins.h"

#include <algorithm>
#include <limits>

#include "player/model/profile/profile_assets.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/dataStorage/kept_row.h"

namespace model::profile {

using dataStorage::KeptRow;
using dataStorage::UserCoinsRecord;

CustomCoins::CustomCoins(Inject in, std::string name, int defaultValue)
    : name_(std::move(name)), logger_(in), storage_(in), amount_(defaultValue) {}

void CustomCoins::init() {
    row_ = hold(make<KeptRow<UserCoinsRecord>>(
        storage_->proxy(),
        KeptRow<UserCoinsRecord>::Keeper{
            .owns = [this](const UserCoinsRecord& row) { return row.currency == name_; },
            .read =
                [this](const UserCoinsRecord& row) {
                    // A negative stored amount counts as 0. The new value is in place before
                    // observers are told, and an equal one tells nobody.
                    const int stored = std::max(row.amount.get(), 0);
                    if (std::exchange(amount_, stored) != stored) tellAmount();
                },
            .write =
                [this](UserCoinsRecord& row) {
                    row.currency = name_;
                    row.amount = amount_;
                }}));
}

void CustomCoins::give(int amount, const Ref<IEventContext>& context) {
    checkChange(amount, context);
    logger_->info("Добавлено {0} {1}", {amount, name_});
    // The sum stops at the largest int: with room for 10 more, giving 25 adds 10.
    setAmount(amount_ + std::min(amount, std::numeric_limits<int>::max() - amount_), context);
}

void CustomCoins::take(int amount, const Ref<IEventContext>& context) {
    checkChange(amount, context);
    if (!canTake(amount)) logger_->error("Нельзя потратить {0} {1}", {amount, name_});
    logger_->info("Отнято {0} {1}", {amount, name_});
    setAmount(amount_ - amount, context);
}

void CustomCoins::setAmount(int amount, const Ref<IEventContext>& context) {
    checkChange(amount, context);
    if (amount == amount_) return;
    // Taken before `amount_` is overwritten, or the old value would be lost.
    const ValueChange change{amount_, amount};
    logger_->info("Число {0} изменено с {1} на {2}", {name_, amount_, amount});
    // Set before the save, because the row's `write` copies `amount_`.
    amount_ = amount;
    row_->save();
    tellAmount();
    changed(change, context);
}

void CustomCoins::checkChange(int amount, const Ref<IEventContext>& context) const {
    if (!context) throw Error("A change of coins needs its context");
    if (amount < 0) logger_->error("Число монет должно быть положительным");
}

void CustomCoins::tellAmount() {
    notify("amount", amount_);
    notify("displayAmount", displayAmount());
}

int CustomCoins::displayAmount() const {
    // With 100 coins and 130 held back the screen shows 0, not -30.
    return static_cast<int>(
        std::clamp<int64_t>(amount_ - suspendedAmount_, 0, std::numeric_limits<int>::max()));
}

Ref<ISuspended> CustomCoins::suspendSum(int amount) {
    // The copied `self` keeps the counter alive as long as the handle has its callback.
    const auto holdBack = [self = Ref(this)](int64_t more) {
        self->suspendedAmount_ += more;
        self->notify("displayAmount", self->displayAmount());
    };
    holdBack(amount);
    // Widened before the minus, so that even the smallest int can be negated.
    return make<SuspendedWithCallback>([holdBack, amount] { holdBack(-int64_t{amount}); });
}

const PropertyTable* CustomCoins::properties() const {
    static const PropertyTable table =
        PropertyTable().add<&CustomCoins::amount>("amount").add<&CustomCoins::displayAmount>(
            "displayAmount");
    return &table;
}

Coins::Coins(Inject in, Currency* currency, int defaultValue)
    : CustomCoins(in, currency->name(), defaultValue),
      currency_(currency),
      images_(in),
      coinsChanged_(in) {}

Ref<displayImage::IImage> Coins::inventoryImageOf(int amount) const {
    return images_->inventoryImageOf(currency_, amount);
}

Ref<displayImage::IImage> Coins::bankSetImageOf(int amount) const {
    return images_->bankSetImageOf(currency_, amount);
}

void Coins::changed(const ValueChange& change, const Ref<IEventContext>& context) {
    coinsChanged_->call(currency_, change, context);
}

}  // namespace model::profile
