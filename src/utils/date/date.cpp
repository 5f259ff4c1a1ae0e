#include "utils/date/date.h"

#include <chrono>
#include <cmath>

#include "platform/core/time.h"

namespace utils {
namespace {

constexpr double MINUTE = 60000;
constexpr double DAY = 86400000;

// The calendar is asked only for moments up to this one, in 27,000 years. Not-a-number isn't below
// it either.
constexpr double LAST_MS = 8.64e14;

double zoneOffset(double utcMs) {
    return TimeSource::current().zoneOffsetMinutes(utcMs) * MINUTE;
}

}  // namespace

Date::Date(const Fields& local) {
    using namespace std::chrono;
    const auto month = year(local.year) / January / 1 + months(local.month);
    const double days = sys_days(month).time_since_epoch().count() + (local.day - 1.0);
    const double wall = days * DAY + local.hours * 60 * MINUTE + local.minutes * MINUTE +
                        local.seconds * 1000.0 + local.ms;
    // The offset depends on the moment, which depends on the offset: the second guess holds.
    const double guess = wall - zoneOffset(wall);
    ms_ = wall - zoneOffset(guess);
}

Date Date::now() {
    return Date(TimeSource::current().utcMs());
}

double Date::zoneOffsetMs() const {
    return std::abs(ms_) < LAST_MS ? zoneOffset(ms_) : 0;
}

Date::Fields Date::local() const {
    if (!(std::abs(ms_) < LAST_MS)) return {};
    using namespace std::chrono;
    const sys_time<milliseconds> wall{milliseconds(std::llround(std::floor(ms_ + zoneOffsetMs())))};
    const auto midnight = floor<days>(wall);
    const year_month_day date(midnight);
    const hh_mm_ss time(wall - midnight);
    return {int(date.year()),
            int(unsigned(date.month())) - 1,
            int(unsigned(date.day())),
            int(time.hours().count()),
            int(time.minutes().count()),
            int(time.seconds().count()),
            int(time.subseconds().count())};
}

}  // namespace utils
