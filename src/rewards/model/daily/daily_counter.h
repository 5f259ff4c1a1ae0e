#pragma once

#include "services/model/settings/settings_io.h"
#include "services/model/time/time.h"
#include "utils/date/interval_units.h"

namespace model::daily {

/// Counts the days in a row on which the player has come, by the clock on his wall. It looks at
/// the clock once, when it is made.
class DailyCounter final : public virtual Object {
public:
    /// The bonus index begins anew after `runLength` days; the count goes on. Without any days
    /// there is no bonus, only the count.
    DailyCounter(Ref<settings::ISettingsIO> settings, time::ITime& clock, IntervalUnits* unit,
                 int runLength);

    /// Today included.
    int continuousVisitCount() const { return streak_; }
    int currentBonusIndex() const { return bonusIndex_; }
    /// 0 at the first visit.
    int spentFromLastVisitCount() const { return daysAway_; }

    /// Whether today is still to be written down, which `applyBonus` does.
    bool hasBonus() const { return isNewDay_; }
    void applyBonus();

private:
    const Ref<settings::ISettingsIO> settings_;
    double today_ = 0;
    bool isNewDay_ = false;
    int daysAway_ = 0;
    int bonusIndex_ = 0;
    int streak_ = 0;
};

}  // namespace model::daily
