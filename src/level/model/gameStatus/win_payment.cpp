/*
 * Pays both kinds of coins up to the reward's present count and remembers the totals, so a
 * repeated `pay` gives only what the reward has grown by since.
 */
#include "level/model/gameStatus/win_payment.h"

#include "player/model/profile/game_results.h"

namespace model::gameStatus {

using profile::Currency;

void WinPayment::pay() {
    payUpTo(Currency::COMMON, reward_->count(), common_);
    payUpTo(Currency::SPECIAL, reward_->specialCount(), special_);
}

void WinPayment::payUpTo(Currency* currency, int owed, int& paid) {
    if (owed <= paid) return;
    // With 30 paid and 45 owed, `exchange` stores 45 and yields 30, so 15 are given.
    profile_->coins(currency)->give(owed - std::exchange(paid, owed),
                                    make<profile::LevelCompleteEventContext>(level_->index()));
}

Ref<ISuspended> WinPayment::holdBack() const {
    return make<SuspendedCollection>(profile_->coins(Currency::COMMON)->suspendSum(common_),
                                     profile_->coins(Currency::SPECIAL)->suspendSum(special_));
}

}  // namespace model::gameStatus
