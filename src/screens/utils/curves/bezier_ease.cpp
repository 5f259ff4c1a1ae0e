#include "screens/utils/curves/bezier_ease.h"

#include <algorithm>
#include <cmath>

namespace utils {

BezierEase::BezierEase(double x1, double y1, double x2, double y2)
    : time_{std::clamp(x1, 0.0, 1.0), std::clamp(x2, 0.0, 1.0)}, way_{y1, y2} {}

double BezierEase::Axis::value(double t) const {
    return ((1 - 3 * second + 3 * first) * t + 3 * second - 6 * first) * t * t + 3 * first * t;
}

double BezierEase::Axis::slope(double t) const {
    return 3 * (1 - 3 * second + 3 * first) * t * t + 2 * (3 * second - 6 * first) * t + 3 * first;
}

double BezierEase::operator()(double ratio) const {
    if (ratio == 0 || ratio == 1) return ratio;
    if (time_.first == way_.first && time_.second == way_.second) return ratio;
    return way_.value(find(ratio));
}

double BezierEase::find(double ratio) const {
    // Newton's steps reach it at once where the curve rises. Where it is nearly flat they would
    // jump far away, and halving is the sure way.
    constexpr double flat = 0.001;
    constexpr int steps = 4;
    double t = ratio;
    if (time_.slope(t) >= flat) {
        for (int i = 0; i < steps && time_.slope(t) != 0; ++i) {
            t -= (time_.value(t) - ratio) / time_.slope(t);
        }
        return t;
    }
    constexpr double exact = 1e-7;
    constexpr int halvings = 10;
    double low = 0, high = 1;
    for (int i = 0; i < halvings; ++i) {
        t = (low + high) / 2;
        const double off = time_.value(t) - ratio;
        if (std::abs(off) <= exact) break;
        (off > 0 ? high : low) = t;
    }
    return t;
}

}  // namespace utils
