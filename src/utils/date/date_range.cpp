#include "utils/date/date_range.h"

#include <limits>

#include "utils/errors.h"
#include "utils/text/format.h"

namespace utils {
namespace {

constexpr int SECOND = 1000;
constexpr int WHOLE_DAY = 24 * 3600 * SECOND;

int timeOfDay(int hours, int minutes, int seconds, int ms = 0) {
    return ((hours * 60 + minutes) * 60 + seconds) * SECOND + ms;
}
int timeOfDay(const Date& date) {
    const Date::Fields local = date.local();
    return timeOfDay(local.hours, local.minutes, local.seconds, local.ms);
}

/// The date's day, or one `days` away, at another time.
Date atTime(const Date& date, int time, int days = 0) {
    Date::Fields local = date.local();
    local.day += days;
    local.hours = local.minutes = local.seconds = 0;
    local.ms = time;
    return Date(local);
}

}  // namespace

DayRange& DayRange::from(int hours, int minutes, int seconds) {
    start_ = timeOfDay(hours, minutes, seconds);
    return *this;
}

DayRange& DayRange::to(int hours, int minutes, int seconds) {
    end_ = timeOfDay(hours, minutes, seconds);
    return *this;
}

bool DayRange::contains(const Date& date) const {
    const int time = timeOfDay(date);
    return passesMidnight() ? time >= start_ || time <= end_ : time >= start_ && time <= end_;
}

double DayRange::ratio(const Date& date) const {
    if (!contains(date)) return std::numeric_limits<double>::quiet_NaN();
    const double length = end_ - start_ + (passesMidnight() ? WHOLE_DAY : 0);
    const int time = timeOfDay(date);
    return (time - start_ + (time < start_ ? WHOLE_DAY : 0)) / length;
}

Date DayRange::startFor(const Date& date) const {
    const bool sinceYesterday = passesMidnight() && timeOfDay(date) <= end_;
    return atTime(date, start_, sinceYesterday ? -1 : 0);
}

Date DayRange::endFor(const Date& date) const {
    return atTime(date, end_, timeOfDay(date) > end_ ? 1 : 0);
}

Date DayRange::round(const Date& date) const {
    return ratio(date) < 0.5 ? startFor(date) : endFor(date);
}

Date DayRange::ceil(const Date& date) const {
    return ratio(date) == 0 ? startFor(date) : endFor(date);
}

Date DayRange::floor(const Date& date) const {
    return ratio(date) < 1 ? startFor(date) : endFor(date);
}

YearRange& YearRange::from(int month, int day) {
    first_ = {month, day};
    return *this;
}

YearRange& YearRange::fromDate(const Date& date) {
    const Date::Fields local = date.local();
    return from(local.month, local.day);
}

YearRange& YearRange::to(int month, int day) {
    last_ = {month, day};
    return *this;
}

YearRange& YearRange::toDate(const Date& date) {
    const Date::Fields local = date.local();
    return to(local.month, local.day);
}

bool YearRange::contains(const Date& date) const {
    const Date::Fields local = date.local();
    const Day day(local.month, local.day);
    return passesNewYear() ? day >= first_ || day <= last_ : day >= first_ && day <= last_;
}

Date YearRange::ceil(const Date& date) const {
    const Date::Fields local = date.local();
    const Day day(local.month, local.day);
    const bool inside = contains(date);
    const Day end = inside ? last_ : first_;
    const bool nextYear = inside ? passesNewYear() && day >= first_ : day > first_;
    return Date({local.year + nextYear, end.first, end.second, 23, 59, 59});
}

Date YearRange::floor(const Date& date) const {
    const Date::Fields local = date.local();
    const Day day(local.month, local.day);
    const bool inside = contains(date);
    const Day start = inside ? first_ : last_;
    const bool lastYear = inside ? passesNewYear() && day <= last_ : day <= last_;
    return Date({local.year - lastYear, start.first, start.second});
}

double YearRange::ratio(const Date&) const {
    throw NotImplementsError(nullptr, "ratio");
}
Date YearRange::round(const Date&) const {
    throw NotImplementsError(nullptr, "round");
}

std::string YearRange::toString() const {
    return format("YearRange(%d %d...%d %d)", first_.first + 1, first_.second, last_.first + 1,
                  last_.second);
}

}  // namespace utils
