#include "utils/enum.h"

#include <gtest/gtest.h>

#include "platform/core/properties.h"
#include "utils/errors.h"
#include "utils/workflow/priority.h"

using namespace utils;

namespace {

class Side final : public Enum<Side> {
public:
    static Constant LEFT, RIGHT;
    Side(std::string name, double (*rule)(double)) : Enum(std::move(name)), place(rule) {}
    double (*const place)(double);
};
inline Side::Constant Side::LEFT = define("left", [](double x) { return -x; });
inline Side::Constant Side::RIGHT = define("right", [](double x) { return x; });

// Tables of other files may use and look up constants before main().
const std::vector<std::pair<Priority*, std::string>> table = {
    {Priority::HIGH, Priority::HIGH->name()}, {Priority::parse("low"), "low"}};

template <class Call>
std::string messageFrom(Call&& call) {
    try {
        call();
    } catch (const Error& error) {
        return error.what();
    }
    return {};
}

TEST(Enum, FindsItsConstantsByName) {
    struct Case {
        const char* what;
        std::function<Priority*()> parse;
        Priority* found;
        const char* message;
    };
    const Case cases[] = {
        {"by name", [] { return Priority::parse("high"); }, Priority::HIGH, ""},
        {"not by identifier", [] { return Priority::parse("HIGH"); }, nullptr,
         "Value 'HIGH' not exists in [class Priority]"},
        {"unknown despite a default", [] { return Priority::parse("x", Priority::LOW); }, nullptr,
         "Value 'x' not exists in [class Priority]"},
        {"unknown, safely", [] { return Priority::parseSafe("x", Priority::LOW); }, Priority::LOW,
         ""},
        {"unknown, safely by text", [] { return Priority::parseSafe("x", "low"); }, Priority::LOW,
         ""},
        {"empty", [] { return Priority::parse("", Priority::LOW); }, Priority::LOW, ""},
        {"absent", [] { return Priority::parse(std::string_view(), "low"); }, Priority::LOW, ""},
        {"empty without a default", [] { return Priority::parse(""); }, nullptr,
         "Value '' not exists in [class Priority]"},
        {"absent without a default", [] { return Priority::parse(std::string_view()); }, nullptr,
         "Value 'null' not exists in [class Priority]"},
        {"wrong default", [] { return Priority::parse("", "lowest"); }, nullptr,
         "Value 'lowest' not exists in [class Priority]"},
        {"none as default", [] { return Priority::parse("", nullptr); }, nullptr,
         "Value 'null' not exists in [class Priority]"},
        {"none as default, safely", [] { return Priority::parseSafe("x", nullptr); }, nullptr,
         "Value 'null' not exists in [class Priority]"},
    };
    for (const Case& each : cases) {
        Priority* found = nullptr;
        EXPECT_EQ(messageFrom([&] { found = each.parse(); }), each.message) << each.what;
        EXPECT_EQ(found, each.found) << each.what;
    }
}

TEST(Enum, ConstantsCarryDataAndReadAsTheirNames) {
    EXPECT_EQ(Priority::getList(), (std::vector<Priority*>{Priority::CRITICAL, Priority::HIGH,
                                                           Priority::MEDIUM, Priority::LOW}));
    EXPECT_EQ(Priority::LOW->order(), 2);
    EXPECT_EQ(Side::LEFT->place(3), -3);
    EXPECT_EQ(table[0].second, "high");
    EXPECT_EQ(table[1].first, Priority::LOW);

    const Value value = Priority::MEDIUM;
    EXPECT_EQ(value.toText(), "medium");
    EXPECT_EQ(fromValue<Priority*>(value), Priority::MEDIUM);
    EXPECT_EQ(fromValue<Side*>(value), nullptr);
}

TEST(Errors, CarryTheirMessages) {
    EXPECT_EQ(messageFrom([] { NoMatchError::throwError(); }), "value does not match");
    EXPECT_STREQ(NoMatchError("no door").what(), "no door");
    EXPECT_STREQ(NotImplementsError().what(),
                 "Method or propery is not implements\nClass: null\nMethod: null\n");
    EXPECT_STREQ(NotImplementsError(Priority::HIGH, "fly").what(),
                 "Method or propery is not implements\nClass: utils::Priority\nMethod: fly\n");
}

}  // namespace
