#include "utils/date/interval_units.h"

#include "platform/core/value.h"

namespace utils {

double IntervalUnits::msFromString(std::string_view text) {
    constexpr std::string_view blanks = " \t\n\r\f\v";
    const size_t blank = text.find_first_of(blanks);
    std::string_view unit;
    if (blank != std::string_view::npos) {
        unit = text.substr(blank + 1);
        unit = unit.substr(0, unit.find_first_of(blanks));
    }
    return parse(unit)->toMS(toInt32(textToNumber(text.substr(0, blank))));
}

}  // namespace utils
