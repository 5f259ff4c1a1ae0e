#pragma once

#include "utils/enum.h"

namespace utils {

/// The units in which data files and code state durations.
class IntervalUnits final : public Enum<IntervalUnits> {
public:
    static Constant MS, SEC, MIN, HOUR, DAY;
    IntervalUnits(std::string name, double unitMs) : Enum(std::move(name)), ms(unitMs) {}

    /// How long one unit is.
    const double ms;

    double toMS(double count) const { return count * ms; }
    /// Converts a count of another unit into this one.
    double convertFrom(const IntervalUnits* unit, double count) const {
        return unit->toMS(count) / ms;
    }

    /// The milliseconds of a whole count, one blank and a unit: "5 min".
    static double msFromString(std::string_view text);
};
inline IntervalUnits::Constant IntervalUnits::MS = define("ms", 1);
inline IntervalUnits::Constant IntervalUnits::SEC = define("sec", 1000);
inline IntervalUnits::Constant IntervalUnits::MIN = define("min", 60 * 1000);
inline IntervalUnits::Constant IntervalUnits::HOUR = define("hour", 60 * 60 * 1000);
inline IntervalUnits::Constant IntervalUnits::DAY = define("day", 24 * 60 * 60 * 1000);

}  // namespace utils
