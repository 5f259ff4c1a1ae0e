#pragma once

#include <string>
#include <utility>

#include "utils/date/date.h"

namespace utils {

/// A span of time that comes back again and again.
template <class Range>
concept IDateRange = requires(const Range range, Date date) {
    { range.contains(date) } -> std::same_as<bool>;
    { range.ratio(date) } -> std::same_as<double>;
    { range.round(date) } -> std::same_as<Date>;
    { range.ceil(date) } -> std::same_as<Date>;
    { range.floor(date) } -> std::same_as<Date>;
};

/// Some hours of each day, both ends included. They pass midnight when they end earlier than they
/// start: `DayRange().from(21).to(10)` is the night.
class DayRange {
public:
    DayRange& from(int hours, int minutes = 0, int seconds = 0);
    DayRange& to(int hours, int minutes = 0, int seconds = 0);

    bool contains(const Date& date) const;
    /// How much of the range has passed, 0 to 1; not-a-number outside.
    double ratio(const Date& date) const;
    /// The nearer end.
    Date round(const Date& date) const;
    /// The end of the range, except for a date that lies exactly on its start.
    Date ceil(const Date& date) const;
    /// The start of the range, except for a date that lies exactly on its end.
    Date floor(const Date& date) const;

private:
    bool passesMidnight() const { return end_ < start_; }
    Date startFor(const Date& date) const;
    Date endFor(const Date& date) const;

    // Milliseconds since midnight.
    int start_ = 0;
    int end_ = 0;
};

/// Some days of each year, both ends included; the whole year unless told otherwise. They pass New
/// Year when they end in an earlier month than they start. Months count from 0.
class YearRange {
public:
    YearRange& from(int month, int day);
    YearRange& fromDate(const Date& date);
    YearRange& to(int month, int day);
    YearRange& toDate(const Date& date);

    bool contains(const Date& date) const;
    /// The last moment of the range; for a date outside, the last moment of the day on which the
    /// next range begins.
    Date ceil(const Date& date) const;
    /// The first moment of the range; for a date outside, the first moment of the day on which the
    /// latest range ended.
    Date floor(const Date& date) const;

    /// Errors: nobody measures a year like this.
    double ratio(const Date& date) const;
    Date round(const Date& date) const;

    std::string toString() const;

private:
    using Day = std::pair<int, int>;  // month, day of the month

    bool passesNewYear() const { return last_.first < first_.first; }

    Day first_{0, 1};
    Day last_{11, 31};
};

}  // namespace utils
