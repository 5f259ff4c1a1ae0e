#pragma once

#include <functional>
#include <vector>

#include "utils/date/date_range.h"
#include "utils/date/interval_units.h"

namespace utils {

/// Moves a date to a boundary.
template <class Align>
concept IDateAlign = requires(const Align align, Date date) {
    { align.align(date) } -> std::same_as<Date>;
};

/// To the next whole minute, hour or day of the wall clock; a date on a boundary stays.
struct AlignDateToCeil {
    Date align(const Date& date) const;
    const IntervalUnits* unit;
};

/// To the latest whole minute, hour or day of the wall clock.
struct AlignDateToFloor {
    Date align(const Date& date) const;
    const IntervalUnits* unit;
};

/// Moves a date that lies in a range to the end of that; a date outside stays.
template <IDateRange Range>
struct AlignDateToCeilRange {
    Date align(const Date& date) const { return range.contains(date) ? range.ceil(date) : date; }
    Range range;
};

/// Some alignments one after another.
class DateAlignExpression {
public:
    template <IDateAlign Align>
    DateAlignExpression& join(Align align) {
        steps_.push_back([align](const Date& date) { return align.align(date); });
        return *this;
    }
    Date align(Date date) const {
        for (const auto& step : steps_) date = step(date);
        return date;
    }

private:
    std::vector<std::function<Date(const Date&)>> steps_;
};

}  // namespace utils
