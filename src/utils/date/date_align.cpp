#include "utils/date/date_align.h"

#include <cmath>

namespace utils {

Date AlignDateToCeil::align(const Date& date) const {
    const double offset = date.zoneOffsetMs();
    return Date(std::ceil((date.ms() + offset) / unit->ms) * unit->ms - offset);
}

Date AlignDateToFloor::align(const Date& date) const {
    const double offset = date.zoneOffsetMs();
    return Date(std::floor((date.ms() + offset) / unit->ms) * unit->ms - offset);
}

}  // namespace utils
