#pragma once

#include <compare>

#include "platform/core/value.h"

namespace utils {

/// A moment, with what the calendar and the clock on the wall show for it where the player lives.
class Date {
public:
    /// What the wall shows. Months count from 0 (January), days from 1.
    struct Fields {
        int year = 1970;
        int month = 0;
        int day = 1;
        int hours = 0;
        int minutes = 0;
        int seconds = 0;
        int ms = 0;
    };

    /// Milliseconds since 1970, UTC.
    explicit Date(double utcMs) : ms_(utcMs) {}
    /// The moment when the wall shows these fields. Fields beyond their range run over into the
    /// next larger one, so the 32nd of a month is a day of the following month.
    explicit Date(const Fields& local);
    static Date now();

    double ms() const { return ms_; }
    Fields local() const;
    /// How far the wall clock is ahead of UTC at that moment.
    double zoneOffsetMs() const;

    auto operator<=>(const Date&) const = default;

    operator Value() const { return make<ValueDate>(ms_); }

private:
    double ms_;
};

}  // namespace utils
