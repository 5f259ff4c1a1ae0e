#pragma once

namespace utils {

/// An easing with two handles: at which time and how far the motion is drawn off the straight line,
/// first from its beginning and then from its end. As an `Easing` it can also be given a name, with
/// `easing::add`.
class BezierEase {
public:
    /// Times outside 0 to 1 count as the nearest; the ways may overshoot.
    BezierEase(double x1, double y1, double x2, double y2);

    double operator()(double ratio) const;

private:
    /// The value of one axis between 0 and 1 with the given handles.
    struct Axis {
        double first;
        double second;
        double value(double t) const;
        double slope(double t) const;
    };

    /// Where on the curve the time is `ratio`.
    double find(double ratio) const;

    Axis time_;
    Axis way_;
};

}  // namespace utils
