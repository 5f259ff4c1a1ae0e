/*
 * Checks the dynamic `Value`: comparing, ordering, truth, 32-bit wrapping and conversion between
 * numbers and text. The last test reads and writes object properties by name through tables that
 * each class builds on top of its base's table.
 */
#include "platform/core/value.h"

#include <gtest/gtest.h>

#include <limits>

#include "platform/core/error.h"
#include "platform/core/properties.h"

namespace {

constexpr double NaN = std::numeric_limits<double>::quiet_NaN();

// Loosely, a text or boolean that meets a number is read as a number, so " 1 " equals 1 and ""
// equals 0. Two texts are compared by characters, so "1" and "1.0" differ. Null equals undefined
// but not 0, and lists are equal only to themselves.
TEST(Value, ComparesLooselyAndStrictly) {
    const Value list = Value::makeList();
    struct Case {
        Value a, b;
        bool loose, strict;
    };
    const Case cases[] = {
        {nullptr, {}, true, false},
        {nullptr, 0, false, false},
        {1, 1.0, true, true},
        {1, "1", true, false},
        {"", 0, true, false},
        {" 1 ", 1, true, false},
        {"1", "1.0", false, false},
        {true, 1, true, false},
        {true, "1", true, false},
        {false, "", true, false},
        {NaN, NaN, false, false},
        {list, list, true, true},
        {list, Value::makeList(), false, false},
        {list, "", false, false},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(each.a.looseEquals(each.b), each.loose)
            << each.a.toText() << " " << each.b.toText();
        EXPECT_EQ(each.a == each.b, each.strict) << each.a.toText() << " " << each.b.toText();
    }
}

// A pointer converts to `bool` by itself in C++, so without this rule a stray pointer would
// silently become true.
TEST(Value, IsNeverMadeOfAPlainPointer) {
    static_assert(!std::is_constructible_v<Value, const int*>);
    EXPECT_TRUE(Value(true).isBool());
}

// Two texts compare character by character, and "1" comes before "9"; with a number on one side,
// 10 is greater than 9. Undefined counts as NaN, so both `<` and `>=` are false and one can't
// stand in for the negation of the other.
TEST(Value, OrdersTextsByCharactersAndTheRestAsNumbers) {
    EXPECT_TRUE(Value("10") < Value("9"));
    EXPECT_TRUE(Value("10") > Value(9));
    EXPECT_TRUE(Value(nullptr) < Value(1));
    EXPECT_FALSE(Value() < Value(1));
    EXPECT_FALSE(Value() >= Value(1));
}

// Any text with a character in it is true, even "0" and "false", and so is an empty list.
TEST(Value, KnowsWhatCountsAsTrue) {
    for (const Value& no :
         {Value(), Value(nullptr), Value(0), Value(NaN), Value(""), Value(false)}) {
        EXPECT_FALSE(no.toBool()) << no.toText();
    }
    for (const Value& yes : {Value(-1), Value("0"), Value("false"), Value::makeList()}) {
        EXPECT_TRUE(yes.toBool()) << yes.toText();
    }
}

TEST(Value, WrapsWholeNumbersTo32Bits) {
    EXPECT_EQ(toInt32(4294967297.5), 1);
    EXPECT_EQ(toInt32(2147483648.0), std::numeric_limits<int32_t>::min());
    EXPECT_EQ(toInt32(-1.9), -1);
    EXPECT_EQ(toInt32(NaN), 0);
    EXPECT_EQ(toInt32(1e300), 0);
}

// Plain digits are used up to 1e20, and an exponent from 1e21 on.
TEST(Value, ReadsAndWritesNumbersAsText) {
    for (const auto& [text, number] :
         std::initializer_list<std::pair<const char*, double>>{{"0", 0},
                                                               {"0.1", 0.1},
                                                               {"-12.5", -12.5},
                                                               {"100000000000000000000", 1e20},
                                                               {"1e+21", 1e21},
                                                               {"1e-7", 1e-7},
                                                               {"1735689600000", 1735689600000}}) {
        EXPECT_EQ(numberToText(number), text);
        EXPECT_EQ(textToNumber(text), number);
    }
    EXPECT_EQ(textToNumber("0x1F"), 31);
    // A number too large for a double is infinity and not an error.
    EXPECT_EQ(textToNumber("1e999"), std::numeric_limits<double>::infinity());
    // The whole text has to be a number, and the words that C's own parser accepts, such as "inf",
    // are refused.
    for (const char* bad : {"12abc", "nan", "inf", "1 2", "-", "0x", "--1"}) {
        EXPECT_TRUE(std::isnan(textToNumber(bad))) << bad;
    }
}

class Lamp : public virtual Object {
public:
    bool on() const { return on_; }
    void setOn(bool on) { on_ = on; }
    // The table is built at the first call and shared by all objects of the class, so it holds
    // accessors and no values.
    const PropertyTable* properties() const override {
        static const PropertyTable table = PropertyTable().add<&Lamp::on, &Lamp::setOn>("on");
        return &table;
    }

private:
    bool on_ = false;
};

class Street final : public Lamp {
public:
    int length() const { return 7; }
    // Starts from the table of `Lamp`, so "on" is found here too. "length" has no setter, which
    // makes writing it an error.
    const PropertyTable* properties() const override {
        static const PropertyTable table =
            PropertyTable(Lamp::properties()).add<&Street::length>("length");
        return &table;
    }
};

TEST(Properties, AreReadAndWrittenByNameWithThoseOfTheBase) {
    const Ref<Object> street = make<Street>();
    // The text is converted to the setter's type, and as it isn't empty it becomes true.
    street->setProperty("on", "yes");
    EXPECT_EQ(street->getProperty("on"), Value(true));
    EXPECT_EQ(street->getProperty("length"), Value(7));
    EXPECT_TRUE(street->getProperty("colour").isUndefined());
    EXPECT_FALSE(street->hasProperty("colour"));
    EXPECT_THROW(street->setProperty("length", 3), Error);
}

}  // namespace
