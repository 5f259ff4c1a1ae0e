/*
 * Computes easing curves and keeps them in a table by name. The cubic, back, elastic and bounce
 * kinds each have one formula, written for one end; the other end is the same curve turned round,
 * and `join` sets two ends one after the other. `named` and `add` share the table in `all`.
 */
#include "platform/display/easing.h"

#include <cmath>
#include <map>
#include <numbers>

#include "platform/core/error.h"

namespace easing {
namespace {

constexpr double BACK = 1.70158;

/// How often an elastic end swings, as a share of the whole time.
constexpr double SWING = 0.3;

// Each half is squeezed to half the time and half the way, so curves that run from 0 to 1 meet at
// 0.5. At t = 0.25 `easeInOut` gives easeIn(0.5) / 2 = 0.0625.
double join(double (*first)(double), double (*second)(double), double t) {
    return t < 0.5 ? first(t * 2) / 2 : second(t * 2 - 1) / 2 + 0.5;
}

std::map<std::string, Easing>& all() {
    static std::map<std::string, Easing> curves = {
        {"linear", linear},
        {"easeIn", easeIn},
        {"easeOut", easeOut},
        {"easeInOut", easeInOut},
        {"easeOutIn", easeOutIn},
        {"easeInBack", easeInBack},
        {"easeOutBack", easeOutBack},
        {"easeInOutBack", easeInOutBack},
        {"easeOutInBack", easeOutInBack},
        {"easeInElastic", easeInElastic},
        {"easeOutElastic", easeOutElastic},
        {"easeInOutElastic", easeInOutElastic},
        {"easeOutInElastic", easeOutInElastic},
        {"easeInBounce", easeInBounce},
        {"easeOutBounce", easeOutBounce},
        {"easeInOutBounce", easeInOutBounce},
        {"easeOutInBounce", easeOutInBounce},
    };
    return curves;
}

}  // namespace

double linear(double t) {
    return t;
}

double easeIn(double t) {
    return t * t * t;
}

double easeOut(double t) {
    return easeIn(t - 1) + 1;
}

double easeInBack(double t) {
    // Below t = BACK / (1 + BACK), about 0.63, the bracket is negative: the curve first backs away
    // below 0.
    return t * t * (t + BACK * (t - 1));
}

double easeOutBack(double t) {
    return 1 - easeInBack(1 - t);
}

double easeInElastic(double t) {
    return 1 - easeOutElastic(1 - t);
}

double easeOutElastic(double t) {
    // The formula gives about 1.0005 at t = 1, so the ends are returned as they are to land
    // exactly.
    if (t <= 0 || t >= 1) return t;
    return std::pow(2, -10 * t) * std::sin((t / SWING - 0.25) * 2 * std::numbers::pi) + 1;
}

double easeInBounce(double t) {
    return 1 - easeOutBounce(1 - t);
}

double easeOutBounce(double t) {
    // Four parabolas: the fall and three ever smaller jumps.
    constexpr double STEEP = 7.5625;
    constexpr double SPAN = 2.75;
    // `lowest` is the time of a parabola's lowest point, in units of 1 / SPAN. STEEP is SPAN
    // squared, so neighbours meet at 1: at t = 2 / SPAN both 0.5² + 0.75 and 0.25² + 0.9375 give
    // 1.
    const auto jump = [t](double lowest, double height) {
        const double from = t - lowest / SPAN;
        return STEEP * from * from + height;
    };
    if (t < 1 / SPAN) return jump(0, 0);
    if (t < 2 / SPAN) return jump(1.5, 0.75);
    if (t < 2.5 / SPAN) return jump(2.25, 0.9375);
    return jump(2.625, 0.984375);
}

double easeInOut(double t) {
    return join(easeIn, easeOut, t);
}
double easeOutIn(double t) {
    return join(easeOut, easeIn, t);
}
double easeInOutBack(double t) {
    return join(easeInBack, easeOutBack, t);
}
double easeOutInBack(double t) {
    return join(easeOutBack, easeInBack, t);
}
double easeInOutElastic(double t) {
    return join(easeInElastic, easeOutElastic, t);
}
double easeOutInElastic(double t) {
    return join(easeOutElastic, easeInElastic, t);
}
double easeInOutBounce(double t) {
    return join(easeInBounce, easeOutBounce, t);
}
double easeOutInBounce(double t) {
    return join(easeOutBounce, easeInBounce, t);
}

const Easing& named(const std::string& name) {
    const auto found = all().find(name);
    if (found == all().end()) throw Error("There is no easing \"" + name + "\"");
    return found->second;
}

void add(const std::string& name, Easing easing) {
    // A known name keeps its entry and gets the new curve, so references from `named` stay valid
    // and see the change.
    all()[name] = std::move(easing);
}

}  // namespace easing
