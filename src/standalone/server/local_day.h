#pragma once

#include <cmath>
#include <string>

#include "platform/core/time.h"
#include "platform/core/value.h"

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

/// The day that is noted under a key. A later one than today was noted while the clock was ahead;
/// it becomes today, or nothing would happen until it comes.
inline Value notedDay(ValueRecord& notes, const std::string& key) {
    const double today = LocalDay().number;
    if (notes.get(key).toNumber() > today) notes.set(key, today);
    return notes.get(key);
}

}  // namespace standalone
