/*
 * Compares today with the last stored day when it is made, and derives the streak and the bonus
 * index. Nothing is stored until applyBonus.
 */
#include "rewards/model/daily/daily_counter.h"

#include <cmath>

namespace model::daily {

DailyCounter::DailyCounter(Ref<settings::ISettingsIO> settings, time::ITime& clock,
                           IntervalUnits* unit, int runLength)
    : settings_(std::move(settings)) {
    const double day = unit->ms;
    const double offset = clock.localMs() - clock.ms();
    // Local midnight on the scale of clock.ms(): with local time two hours ahead, it lies at 22:00
    // there.
    today_ = std::floor(clock.localMs() / day) * day - offset;
    const double last = settings_->readFloatDef("time", 0);
    // The day on which the clocks change is an hour longer or shorter, and a day all the same.
    const int days = toInt32(std::round((today_ - last) / day));
    isNewDay_ = days != 0;
    daysAway_ = last == 0 ? 0 : days;

    bonusIndex_ = settings_->readIntDef("bonus_index", 0);
    streak_ = settings_->readIntDef("day_index", bonusIndex_ + 1);
    if (!isNewDay_) return;
    // In a run of 7, index 6 is followed by 0. A longer gap, or a clock set back, also starts
    // anew.
    bonusIndex_ = days == 1 && runLength > 0 ? (bonusIndex_ + 1) % runLength : 0;
    streak_ = days == 1 ? streak_ + 1 : 1;
}

void DailyCounter::applyBonus() {
    if (!std::exchange(isNewDay_, false)) return;
    settings_->writeInt("day_index", streak_);
    settings_->writeInt("bonus_index", bonusIndex_);
    settings_->writeFloat("time", today_);
}

}  // namespace model::daily
