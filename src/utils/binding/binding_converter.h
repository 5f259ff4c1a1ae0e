#pragma once

#include <string>

#include "utils/functional/converters.h"
#include "utils/text/format.h"

namespace utils {

/// The usual functions between the two ends of a binding.
struct BindingConverter {
    using Filter = std::function<bool(const Value&)>;
    using Number = std::function<double(const Value&)>;

    static constexpr auto TRUE = True;
    static constexpr auto FALSE = False;
    static constexpr auto NOT = Not;
    static constexpr auto NULL_ = IsNull;
    static constexpr auto NOT_NULL = IsNotNull;

    /// Equal with conversion: "5" is 5, and nothing is null.
    static Filter IS_EQ(Value other);
    static Filter IS_NEQ(Value other);
    static Filter IS_GT(Value other) { return IsGt(std::move(other)); }
    static Filter IS_GE(Value other) { return IsGe(std::move(other)); }
    static Filter IS_LT(Value other) { return IsLt(std::move(other)); }
    static Filter IS_LE(Value other) { return IsLe(std::move(other)); }

    /// The smaller, or larger, of both; never less than nothing is `MAX(0)`.
    static Number MIN(double other);
    static Number MAX(double other);
    static Number ADD_NUM(double other);

    static Format FORMAT(std::string pattern) { return Format(std::move(pattern)); }
    static std::string STRING(const Value& value) { return value.toText(); }
    static Filter START_WITH(const std::string& prefix);

    /// Milliseconds as "02:05"; hours are dropped.
    static Converter MS_TO_MM_SS();
    /// How long ago a date was, and how long it is until then, in milliseconds; 0 for none.
    static double NOW_SUB_DATE_TO_MS(const Value& date);
    static double DATE_SUB_NOW_TO_MS(const Value& date);
};

}  // namespace utils
