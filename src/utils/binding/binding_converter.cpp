/*
 * Builds the small functions that bindings use to test or change a value on its way. The factories
 * capture their operands by value, so the returned function can outlive the call. The two date
 * functions compute directly instead and read the current time source at every call.
 */
#include "utils/binding/binding_converter.h"

#include <cmath>

#include "platform/core/error.h"
#include "platform/core/time.h"

namespace utils {

BindingConverter::Filter BindingConverter::IS_EQ(Value other) {
    return [other](const Value& value) { return value.looseEquals(other); };
}

BindingConverter::Filter BindingConverter::IS_NEQ(Value other) {
    return [other](const Value& value) { return !value.looseEquals(other); };
}

BindingConverter::Number BindingConverter::MIN(double other) {
    return [other](const Value& value) {
        const double number = value.toNumber();
        // NaN fails both comparisons, so without the second test a value that isn't a number would
        // come out as `other`.
        return number < other || std::isnan(number) ? number : other;
    };
}

BindingConverter::Number BindingConverter::MAX(double other) {
    return [other](const Value& value) {
        const double number = value.toNumber();
        return number > other || std::isnan(number) ? number : other;
    };
}

BindingConverter::Number BindingConverter::ADD_NUM(double other) {
    return [other](const Value& value) { return value.toNumber() + other; };
}

BindingConverter::Filter BindingConverter::START_WITH(const std::string& prefix) {
    if (prefix.empty()) throw Error("template can't be empty");
    return [prefix](const Value& value) { return value.text().starts_with(prefix); };
}

Converter BindingConverter::MS_TO_MM_SS() {
    return [](const Value& ms) {
        // 3725000 ms gives 3725 s, then 62 % 60 = 2 minutes and 5 seconds: "02:05".
        const int seconds = toInt32(ms.toNumber() / 1000);
        return format("%2:0d:%2:0d", seconds / 60 % 60, seconds % 60);
    };
}

double BindingConverter::NOW_SUB_DATE_TO_MS(const Value& date) {
    return date.isNone() ? 0 : TimeSource::current().utcMs() - date.toNumber();
}

double BindingConverter::DATE_SUB_NOW_TO_MS(const Value& date) {
    return date.isNone() ? 0 : date.toNumber() - TimeSource::current().utcMs();
}

}  // namespace utils
