#include "utils/functional/converters.h"

#include <gtest/gtest.h>

#include "platform/core/error.h"

namespace utils {
namespace {

const Value twoWords = Value::makeList({"a", "b"});
const Value reply = Value::makeRecord({{"result", Value::makeRecord({{"none", nullptr}})}});

TEST(Converters, DecideByTheRulesOfValues) {
    struct Case {
        const char* name;
        Predicate test;
        Value value;
        bool expected;
    };
    const Case cases[] = {
        {"IsEq", IsEq(0), 0.0, true},
        {"IsEq converts nothing", IsEq(0), "0", false},
        {"IsEq null", IsEq(nullptr), Value(), false},
        {"IsNe", IsNe(0), "0", true},
        {"IsNull", IsNull, Value(), true},
        {"IsNotNull", notNull, 0, true},
        {"null compares as 0", IsGe(0), nullptr, true},
        {"undefined compares with nothing", IsGt(0), Value(), false},
        {"IsLt", IsLt(10), "9", true},
        {"IsLe by characters", IsLe("10"), "9", false},
        {"Not of a value", Not, "", true},
        {"Not of a predicate", Not(IsEq(1)), 1, false},
        {"And", And(IsGt(0), IsLt(5), IsNe(3)), 3, false},
        {"Or", Or(IsLt(0), IsGt(5)), 6, true},
        {"isInstanceOf", isInstanceOf(classOf<ValueList>()), twoWords, true},
        {"isInstanceOf nothing", InstanceOf(classOf<ValueList>()), nullptr, false},
        {"the truth of a converter", And(Id), 0, false},
        {"True", True, 0, true},
        {"False", False, 1, false},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(each.test(each.value), each.expected) << each.name;
    }
    EXPECT_TRUE(IsImplementsBy(twoWords)(classOf<ValueList>()));
    EXPECT_TRUE(IsImplementsBy(twoWords)(classOf<Object>()));
    EXPECT_FALSE(IsImplementsBy(twoWords)(classOf<ValueRecord>()));
    EXPECT_TRUE(objectsCompare("1", 1));
}

TEST(Converters, StopAtTheFirstPredicateThatDecides) {
    int asked = 0;
    const auto ask = [&asked](const Value&) { return ++asked > 0; };
    EXPECT_FALSE(And(False, ask)(1));
    EXPECT_TRUE(Or(True, ask)(1));
    EXPECT_EQ(asked, 0);
}

TEST(Converters, GiveValues) {
    const Converter one = Const(1);
    EXPECT_EQ(one("any"), Value(1));
    EXPECT_TRUE(Void(1, 2).isUndefined());
    EXPECT_EQ(Id(5, "ignored"), 5);
    EXPECT_EQ(If("yes", "no")(0), std::string("no"));
    EXPECT_EQ(Call(Value::makeFunction([](auto) { return Value(7); })), Value(7));
    EXPECT_EQ(Take(1)(twoWords), Value("b"));
    EXPECT_EQ(Take("length")(twoWords), Value(2));
    EXPECT_TRUE(Take(2)(twoWords).isUndefined());
    EXPECT_THROW(propertyGetter("name")(nullptr), Error);
    const auto half = [](double number) { return number / 2; };
    const auto less = [](double number) { return number - 1; };
    EXPECT_EQ(Compose(half, less)(10.0), 4);
    EXPECT_EQ(Compose()(10.0), 10);
}

TEST(Converters, FollowNamesIntoObjects) {
    EXPECT_EQ(defValue(nullptr, false, "result", "none"), Value(false));
    EXPECT_EQ(defValue(reply, false, "result", "success"), Value(false));
    EXPECT_EQ(defValue(reply, false, "result", "none", "success"), Value(false));
    EXPECT_TRUE(defValue(reply, false, "result", "none").isNull());
    EXPECT_EQ(defValue(twoWords, false, 1), Value("b"));
    EXPECT_EQ(defValueRouter("?", "name")(reply), Value("?"));
}

TEST(Converters, SearchTextsAndLists) {
    using Words = std::vector<std::string>;
    EXPECT_EQ(StringIndexOf("b")("abc"), 1);
    EXPECT_EQ(StringIndexOf("x")("abc"), -1);
    EXPECT_EQ(StringSplit(",")("a,,b"), (Words{"a", "", "b"}));
    EXPECT_EQ(StringSplit(",", 2)("a,,b"), (Words{"a", ""}));
    EXPECT_EQ(StringSplit("")("aж"), (Words{"a", "ж"}));
    EXPECT_EQ(StringSplit(std::regex(" *; *"))("a ;b; c"), (Words{"a", "b", "c"}));
    const std::vector<Value> items{1, "2", 3};
    EXPECT_EQ(ArrayIndexOf(objectsCompare, Value(2))(items), 1);
    EXPECT_TRUE(ArrayIncludesAll(objectsCompare, std::vector<Value>{3, 2})(items));
    EXPECT_FALSE(ArrayIncludesAll(objectsCompare, std::vector<Value>{3, 4})(items));
}

TEST(Converters, PassPartsOfTheArguments) {
    const Value::Function text = [](std::span<const Value> arguments) {
        return Value::makeList({arguments.begin(), arguments.end()}).toText();
    };
    const std::vector<Value> arguments{1, 2, 3};
    EXPECT_EQ(skipAndApply(1, text)(arguments), Value("2,3"));
    EXPECT_EQ(applyFirst(5, text)(arguments), Value(""));
    EXPECT_EQ(sliceArguments(-2, -1, text)(arguments), Value("2"));
    EXPECT_EQ(sliceArguments(2, 1, text)(arguments), Value(""));
}

}  // namespace
}  // namespace utils
