/*
 * Compares the output of the printf-like formatter with exact texts, for arguments given by
 * position, as one list, or by name from a record. Tables pair a pattern with its result and cover
 * what happens when arguments are missing, directives are unknown or values have another type. The
 * date test installs a virtual clock with a fixed zone offset, so local time doesn't depend on the
 * machine.
 */
#include "utils/text/format.h"

#include <gtest/gtest.h>

#include "platform/core/time.h"
#include "utils/date/date.h"

namespace utils {
namespace {

using List = std::vector<Value>;

TEST(Format, FillsPatterns) {
    struct Case {
        const char* pattern;
        List arguments;
        const char* expected;
    };
    // An explicit index counts from zero and doesn't move the running position: %1$s%s%0$s with a
    // and b gives b, then a as the first unindexed argument, then a again. A width pads but
    // doesn't cut, and it counts characters, not bytes, so the two-byte Cyrillic letter still gets
    // two fillers at width 3. %d cuts towards zero and wraps to 32 bits: 4294967297 is 2^32 + 1
    // and comes out as 1.
    const Case cases[] = {
        {"%s_%s", {"ui", "button"}, "ui_button"},
        {"level_%04d", {7}, "level_   7"},
        {"%d%%", {50}, "50%"},
        {"%%%s", {"a", "b"}, "%b"},
        {"%.2f", {3.14159}, "3.14"},
        {"%d.%d.%d.%d", {1, 2, 3}, "1.2.3.0"},
        {"%s/%s", {"a"}, "a/"},
        {"%d %f %x %o %.2f", {}, "0 0 0x0 00 0.00"},

        // What is no directive stays, and takes no argument.
        {"100%", {1}, "100%"},
        {"100% %s", {1}, "100% 1"},
        {"%123s%s", {1}, "%123s1"},
        {"%.s%2:%(1a)s%[a]s", {1}, "%.s%2:%(1a)s%[a]s"},
        {"%5$s%s", {"a", "b"}, "a"},
        {"%1$s%s%0$s", {"a", "b"}, "baa"},
        // An unknown conversion stays as well, but its argument is gone.
        {"%q%s", {"a", "b"}, "%qb"},
        {"%-%05q%s", {"a", "b"}, "%-%05qb"},

        {"%3s|%3ls|%3Rs|%3:.s|%3L:.s", {1, 2, 3, 4, 5}, "  1|2  |  3|..4|5.."},
        {"%2s%2l", {"long", "b"}, "long%2l"},
        {"%3:яs%3s", {"ж", "ж"}, "яяж  ж"},
        {"%3::s", {1}, "::1"},

        {"%d %d %d %d", {-1.9, "12.5", "none", 4294967297.0}, "-1 12 0 1"},
        {"%x %x %o %o", {255, -255, 8, -8}, "0xff 0x-ff 010 0-10"},
        {"%f %f %.1f", {0.1, "none", "none"}, "0.1 NaN NaN"},
        {"%s %s %s %s", {nullptr, true, 1.0, Value()}, "null true 1 undefined"},
        {"a%nb", {}, "a\nb"},

        {"%(name)s %(name)d %(name)f", {1}, "undefined 0 NaN"},
        {"%[coins>1?many:one]s%[!coins?none]s%[coins<>1?other]s%[coins]s", {}, "onenoneothercoins"},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(formatList(each.pattern, each.arguments), each.expected) << each.pattern;
    }
}

TEST(Format, SpreadsASingleList) {
    const Value list = Value::makeList({"x", "y"});
    // A list that is the sole argument is taken as the arguments themselves; with a second
    // argument beside it, it stays one value and prints as x,y.
    EXPECT_EQ(format("%s-%s", list), "x-y");
    EXPECT_EQ(format("%s %s", list, 1), "x,y 1");
}

TEST(Format, ReadsDatesInLocalTime) {
    const Ref<VirtualTime> time = make<VirtualTime>();
    time->setZoneOffsetMinutes(330);
    TimeSource::setCurrent(time);
    // The month counts from zero: 1 is February, printed as 2 by m and as Feb by c.
    const Date morning(Date::Fields{2026, 1, 3, 10, 5, 7});
    EXPECT_EQ(format("%0$2:0M:%0$2:0S", morning), "05:07");
    EXPECT_EQ(format("%0$D.%0$m.%0$Y %0$y %0$H %0$I %0$p", morning), "3.2.2026 26 10 10 a.m");
    for (const auto& [hours, text] : std::initializer_list<std::pair<int, const char*>>{
             {0, "12 a.m"}, {11, "11 a.m"}, {12, "12 p.m"}, {13, "1 p.m"}, {23, "11 p.m"}}) {
        EXPECT_EQ(format("%0$I %0$p", Date(Date::Fields{2026, 1, 3, hours})), text);
    }
    EXPECT_EQ(format("%c", morning), "Tue Feb  3 10:05:07 2026");
    // The clock is global, so it is taken away before the next test.
    TimeSource::setCurrent(nullptr);
}

TEST(Format, ChoosesByNamedValues) {
    ValueRecord values;
    values.set("name", "Rex");
    values.set("age", 3);
    values.set("size", 2.5);
    values.set("fed", true);
    // The integer 3 equals 3.9 as if that were cut to 3, while 2.5 is compared with its fraction
    // and lies below 2.6. Just the first colon parts the two choices, so b:c is the whole second
    // one.
    const std::pair<const char*, const char*> cases[] = {
        {"%(name)5:.s", "..Rex"},        {"%[age=3.9?yes:no]s", "yes"},
        {"%[age==3?yes:no]s", "no"},     {"%[!age>3?yes:no]s", "yes"},
        {"%[size>=2.5?yes:no]s", "yes"}, {"%[size<2.6?yes:no]s", "yes"},
        {"%[fed=true?yes:no]s", "yes"},  {"%[fed=false?yes:no]s", "no"},
        {"%[name<Sam?yes:no]s", "yes"},  {"%[name<>Rex?yes]s", ""},
        {"%[hungry=?a:b:c]s", "b:c"},    {"%[hungry<=0?yes:no]s", "no"},
    };
    for (const auto& [pattern, expected] : cases) {
        EXPECT_EQ(formatd(values, pattern), expected) << pattern;
    }
}

TEST(Format, MakesFunctionsAndLateJson) {
    EXPECT_EQ(Format("%s.png")("icon", 5), "icon.png");
    const Value record = Value::makeRecord({{"a", 1}});
    const Ref<JsonObject> late = make<JsonObject>(record);
    // The JSON text is made when formatting, not when the object is built, so this later change
    // shows.
    record.record()->set("a", 2);
    EXPECT_EQ(format("%s", late), "{\"a\":2}");
}

}  // namespace
}  // namespace utils
