#pragma once

#include <cmath>

#include "platform/core/time.h"

namespace standalone {

/// A day by the player's wall clock.
struct LocalDay {
    static constexpr double DAY_MS = 24 * 60 * 60'000.0;

    /// Today.
    LocalDay() {
        const TimeSource& device = TimeSource::current();
        const double utc = device.utcMs();
        const double wall = utc + device.zoneOffsetMinutes(utc) * 60'000;
        number = std::floor(wall / DAY_MS);
        leftMs = (number + 1) * DAY_MS - wall;
    }

    /// Days since 1970.
    double number;
    /// How long it still lasts.
    double leftMs;
};

}  // namespace standalone
