#pragma once

#include <functional>
#include <string>

#include "utils/date/interval_units.h"

namespace utils {

// Durations as timers show them. Less than nothing is shown as nothing.

/// "05:07", or "01:05:07" from one hour on.
std::string toHHMMSS(double ms);

/// "5:07", or hours and minutes, "1:05", from one hour on.
std::string toHHMMorMMSS(double ms);

/// Writes durations of that unit as "01:05", with the days in front when there are any: "2 01:05".
std::function<std::string(double)> timeFormatter(const IntervalUnits* unit,
                                                 bool showSeconds = false);

}  // namespace utils
