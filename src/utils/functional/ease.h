#pragma once

namespace utils {

// Curves from the progress of an animation, 0 to 1, to the share of the way.

/// Starts slowly.
inline double easeIn(double t) {
    return t * t * t;
}
inline double easeInCubic(double t) {
    return easeIn(t);
}

/// Ends slowly.
inline double easeOut(double t) {
    return easeIn(t - 1) + 1;
}
inline double easeOutCubic(double t) {
    return easeOut(t);
}

/// Overshoots by a tenth of the way and settles back.
inline double easeOutBack(double t) {
    constexpr double overshoot = 1.70158;
    const double rest = t - 1;
    return rest * rest * ((overshoot + 1) * rest + overshoot) + 1;
}

/// There and back: the first curve forward in the first half, the second one backwards in the
/// other.
template <class In, class Out>
auto easeReverse(In in, Out out) {
    return [in, out](double t) { return t < 0.5 ? in(2 * t) : out(2 - 2 * t); };
}

}  // namespace utils
