#include "utils/date/duration_text.h"

#include <algorithm>

#include "platform/core/value.h"
#include "utils/text/format.h"

namespace utils {
namespace {

struct Duration {
    explicit Duration(double ms)
        : totalSeconds(std::max(toInt32(ms), 0) / 1000),
          hours(totalSeconds / 3600),
          minutes(totalSeconds / 60 % 60),
          seconds(totalSeconds % 60) {}

    int totalSeconds;
    int hours;
    int minutes;
    int seconds;
};

}  // namespace

std::string toHHMMSS(double ms) {
    const Duration time(ms);
    if (time.hours == 0) return format("%2:0d:%2:0d", time.minutes, time.seconds);
    return format("%2:0d:%2:0d:%2:0d", time.hours, time.minutes, time.seconds);
}

std::string toHHMMorMMSS(double ms) {
    const Duration time(ms);
    if (time.hours == 0) return format("%d:%2:0d", time.minutes, time.seconds);
    return format("%d:%2:0d", time.hours, time.minutes);
}

std::function<std::string(double)> timeFormatter(const IntervalUnits* unit, bool showSeconds) {
    return [unit, showSeconds](double count) {
        const int total = toInt32(std::max(IntervalUnits::SEC->convertFrom(unit, count), 0.0));
        const int days = total / (24 * 3600);
        std::string text = days > 0 ? format("%d ", days) : "";
        text += format("%2:0d:%2:0d", total / 3600 % 24, total / 60 % 60);
        return showSeconds ? text + format(":%2:0d", total % 60) : text;
    };
}

}  // namespace utils
