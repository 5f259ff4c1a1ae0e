#include "utils/date/date.h"

#include "platform/core/error.h"
#include "utils/date/clock_second_arrow_display_view.h"
#include "utils/date/date_align.h"
#include "utils/date/duration_text.h"
#include "utils/errors.h"
#include "utils/text/format.h"
#include "utils/virtual_time.h"

namespace utils {
namespace {

Date at(int year, int month, int day, int hours = 0, int minutes = 0, int seconds = 0, int ms = 0) {
    return Date(Date::Fields{year, month - 1, day, hours, minutes, seconds, ms});
}

std::string text(const Date& date) {
    return format("%0$Y-%0$m-%0$D %0$2:0H:%0$2:0M:%0$2:0S", date);
}

class DateTest : public VirtualTimeTest {
protected:
    void SetUp() override {
        VirtualTimeTest::SetUp();
        time_->setZoneOffsetMinutes(330);
    }
};

TEST_F(DateTest, ShowsTheWallClock) {
    EXPECT_EQ(text(Date(0)), "1970-1-1 05:30:00");
    EXPECT_EQ(text(Date(-1)), "1970-1-1 05:29:59");
    EXPECT_EQ(at(1970, 1, 1, 5, 30).ms(), 0);
    EXPECT_EQ(text(at(2024, 2, 30, 24)), "2024-3-2 00:00:00") << "fields run over";
    EXPECT_EQ(Date(1e300).local().year, 1970);
    EXPECT_EQ(Date(std::nan("")).local().year, 1970);
}

TEST_F(DateTest, FollowsTheZoneThroughAChangeOfTheClock) {
    // Two hours ahead until 1,000 hours have passed since 1970, one hour from then on.
    struct Zone final : TimeSource {
        double utcMs() const override { return 0; }
        double uptimeMs() const override { return 0; }
        int zoneOffsetMinutes(double ms) const override { return ms < 1000 * 3600000.0 ? 120 : 60; }
    };
    TimeSource::setCurrent(make<Zone>());
    for (const double hour : {990, 998, 1001, 1010}) {
        const Date date(hour * 3600000);
        EXPECT_EQ(Date(date.local()), date) << hour;
    }
}

TEST_F(DateTest, AlignsToTheWallClock) {
    const AlignDateToCeil hour{IntervalUnits::HOUR};
    EXPECT_EQ(hour.align(at(2026, 3, 1, 14)), at(2026, 3, 1, 14));
    EXPECT_EQ(hour.align(at(2026, 3, 1, 14, 0, 0, 1)), at(2026, 3, 1, 15));
    EXPECT_EQ(AlignDateToFloor{IntervalUnits::DAY}.align(at(2026, 3, 1, 2)), at(2026, 3, 1));

    // Notices wait for the next full hour, and until the night is over.
    DateAlignExpression notice;
    EXPECT_EQ(notice.align(at(2026, 3, 1, 2)), at(2026, 3, 1, 2));
    notice.join(hour).join(AlignDateToCeilRange<DayRange>{DayRange().from(21).to(10)});
    const std::pair<Date, Date> cases[] = {
        {at(2026, 3, 1, 19, 30), at(2026, 3, 1, 20)}, {at(2026, 3, 1, 20, 30), at(2026, 3, 1, 21)},
        {at(2026, 3, 1, 23, 15), at(2026, 3, 2, 10)}, {at(2026, 3, 1, 3), at(2026, 3, 1, 10)},
        {at(2026, 3, 1, 10), at(2026, 3, 1, 10)},     {at(2026, 3, 1, 10, 15), at(2026, 3, 1, 11)},
    };
    for (const auto& [date, expected] : cases)
        EXPECT_EQ(notice.align(date), expected) << text(date);
}

TEST_F(DateTest, DayRangesMayPassMidnight) {
    const DayRange night = DayRange().from(21).to(10);
    const DayRange day = DayRange().from(10, 30).to(12, 30);
    struct Case {
        DayRange range;
        Date date;
        double ratio;  // below 0: outside
        Date floor, round, ceil;
    };
    const Case cases[] = {
        {night, at(2026, 3, 1, 20, 59, 59), -1, at(2026, 3, 2, 10), at(2026, 3, 2, 10),
         at(2026, 3, 2, 10)},
        {night, at(2026, 3, 1, 21), 0, at(2026, 3, 1, 21), at(2026, 3, 1, 21), at(2026, 3, 1, 21)},
        {night, at(2026, 3, 2, 3, 30), 0.5, at(2026, 3, 1, 21), at(2026, 3, 2, 10),
         at(2026, 3, 2, 10)},
        {night, at(2026, 3, 2, 10), 1, at(2026, 3, 2, 10), at(2026, 3, 2, 10), at(2026, 3, 2, 10)},
        {night, at(2026, 3, 2, 10, 0, 1), -1, at(2026, 3, 3, 10), at(2026, 3, 3, 10),
         at(2026, 3, 3, 10)},
        {day, at(2026, 3, 1, 11), 0.25, at(2026, 3, 1, 10, 30), at(2026, 3, 1, 10, 30),
         at(2026, 3, 1, 12, 30)},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(text(each.date));
        EXPECT_EQ(each.range.contains(each.date), each.ratio >= 0);
        const double ratio = each.range.ratio(each.date);
        EXPECT_TRUE(each.ratio >= 0 ? ratio == each.ratio : std::isnan(ratio)) << ratio;
        EXPECT_EQ(text(each.range.floor(each.date)), text(each.floor));
        EXPECT_EQ(text(each.range.round(each.date)), text(each.round));
        EXPECT_EQ(text(each.range.ceil(each.date)), text(each.ceil));
    }
}

TEST_F(DateTest, YearRangesMayPassNewYear) {
    const YearRange winter = YearRange().from(11, 20).to(0, 10);
    const YearRange spring = YearRange().fromDate(at(2000, 3, 5)).toDate(at(2000, 4, 7));
    struct Case {
        YearRange range;
        Date date;
        bool inside;
        const char *floor, *ceil;
    };
    const Case cases[] = {
        {winter, at(2026, 12, 19), false, "2026-1-10 00:00:00", "2026-12-20 23:59:59"},
        {winter, at(2026, 12, 20), true, "2026-12-20 00:00:00", "2027-1-10 23:59:59"},
        {winter, at(2026, 1, 10, 23), true, "2025-12-20 00:00:00", "2026-1-10 23:59:59"},
        {winter, at(2026, 1, 11), false, "2026-1-10 00:00:00", "2026-12-20 23:59:59"},
        {spring, at(2026, 4, 7), true, "2026-3-5 00:00:00", "2026-4-7 23:59:59"},
        {spring, at(2026, 3, 4), false, "2025-4-7 00:00:00", "2026-3-5 23:59:59"},
        {spring, at(2026, 12, 1), false, "2026-4-7 00:00:00", "2027-3-5 23:59:59"},
        {YearRange(), at(2026, 6, 1), true, "2026-1-1 00:00:00", "2026-12-31 23:59:59"},
        {YearRange().from(11, 25).to(11, 5), at(2026, 6, 1), false, "2025-12-5 00:00:00",
         "2026-12-25 23:59:59"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.range.toString() + " " + text(each.date));
        EXPECT_EQ(each.range.contains(each.date), each.inside);
        EXPECT_EQ(text(each.range.floor(each.date)), each.floor);
        EXPECT_EQ(text(each.range.ceil(each.date)), each.ceil);
    }
    EXPECT_EQ(winter.toString(), "YearRange(12 20...1 10)");
    EXPECT_THROW(winter.ratio(Date(0)), NotImplementsError);
    EXPECT_THROW(winter.round(Date(0)), NotImplementsError);
}

TEST(IntervalUnits, ReadAndConvertDurations) {
    EXPECT_EQ(IntervalUnits::SEC->convertFrom(IntervalUnits::MS, 2500), 2.5);
    EXPECT_EQ(IntervalUnits::HOUR->toMS(0.5), 1800000);
    for (const auto& [text, ms] :
         std::initializer_list<std::pair<const char*, double>>{{"5 min", 300000},
                                                               {"1 day", 86400000},
                                                               {"2.5 hour", 7200000},
                                                               {"x sec", 0},
                                                               {"3\tms more", 3}}) {
        EXPECT_EQ(IntervalUnits::msFromString(text), ms) << text;
    }
    for (const char* bad : {"", "5", "5  min", " 5 min", "5 mins"}) {
        EXPECT_THROW(IntervalUnits::msFromString(bad), Error) << bad;
    }
}

TEST(DurationText, ShowsWhatIsLeft) {
    constexpr double second = 1000, minute = 60 * second, hour = 60 * minute, day = 24 * hour;
    struct Case {
        double ms;
        const char *clock, *brief, *days, *seconds;
    };
    const Case cases[] = {
        {0, "00:00", "0:00", "00:00", "00:00:00"},
        {-5 * minute, "00:00", "0:00", "00:00", "00:00:00"},
        {5 * minute + 7.9 * second, "05:07", "5:07", "00:05", "00:05:07"},
        {hour - 1, "59:59", "59:59", "00:59", "00:59:59"},
        {hour, "01:00:00", "1:00", "01:00", "01:00:00"},
        {day + hour + minute + second, "25:01:01", "25:01", "1 01:01", "1 01:01:01"},
        {100 * hour, "100:00:00", "100:00", "4 04:00", "4 04:00:00"},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(toHHMMSS(each.ms), each.clock);
        EXPECT_EQ(toHHMMorMMSS(each.ms), each.brief);
        EXPECT_EQ(timeFormatter(IntervalUnits::MS)(each.ms), each.days);
        EXPECT_EQ(timeFormatter(IntervalUnits::SEC, true)(each.ms / 1000), each.seconds);
    }
}

TEST_F(DateTest, TheSecondHandTurns) {
    const Ref<ValueRecord> arrow = make<ValueRecord>();
    const auto view = make<ClockSecondArrowDisplayView>(arrow, 58000);
    const auto degrees = [&] {
        return std::lround(arrow->get("rotation").toNumber() * 180 / M_PI);
    };
    pass(1000);
    EXPECT_EQ(degrees(), 354);
    pass(2000);
    EXPECT_EQ(degrees(), 6);
    view->release();
    view->release();
    pass(5000);
    EXPECT_EQ(degrees(), 6);
}

}  // namespace
}  // namespace utils
