/*
 * Gives six tests of two numbers a name each, as shared constants that carry a plain function
 * pointer, which apply() calls.
 */
#pragma once

#include "utils/enum.h"

namespace utils {

/// How a rule of a data file compares two numbers.
class Comporator final : public Enum<Comporator> {
public:
    using Compare = bool (*)(double a, double b);

    static Constant EQ, NE, GT, LT, GE, LE;

    Comporator(std::string name, Compare compare) : Enum(std::move(name)), compare_(compare) {}

    // The order of the arguments matters: GT with 3 and 2 holds, with 2 and 3 it doesn't.
    bool apply(double a, double b) const { return compare_(a, b); }

private:
    Compare compare_;
};
// Exact, without a tolerance: 0.1 + 0.2 doesn't equal 0.3 here. NaN fails every test but NE.
inline Comporator::Constant Comporator::EQ =
    define("eq", [](double a, double b) { return a == b; });
inline Comporator::Constant Comporator::NE =
    define("ne", [](double a, double b) { return a != b; });
inline Comporator::Constant Comporator::GT = define("gt", [](double a, double b) { return a > b; });
inline Comporator::Constant Comporator::LT = define("lt", [](double a, double b) { return a < b; });
inline Comporator::Constant Comporator::GE =
    define("ge", [](double a, double b) { return a >= b; });
inline Comporator::Constant Comporator::LE =
    define("le", [](double a, double b) { return a <= b; });

}  // namespace utils
