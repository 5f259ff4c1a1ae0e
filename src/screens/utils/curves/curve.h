#pragma once

#include "platform/core/object.h"
#include "platform/display/geometry.h"

namespace utils {

/// A way through the plane: a hand that points follows one.
class ICurve : public virtual Object {
public:
    virtual double length() const = 0;
    /// 0 is the beginning, 1 the end.
    virtual Point pointByRatio(double ratio) const = 0;
};

/// Straight on. Ratios beyond 0 to 1 lead on along the line.
class Linear final : public ICurve {
public:
    /// Without an end it is a single point.
    explicit Linear(const Point& from = {}) : Linear(from, from) {}
    Linear(const Point& from, const Point& to) : from_(from), to_(to) {}

    Linear* from(const Point& from) {
        from_ = from;
        return this;
    }
    Linear* to(const Point& to) {
        to_ = to;
        return this;
    }

    double length() const override { return (to_ - from_).length(); }
    Point pointByRatio(double ratio) const override { return from_ + (to_ - from_) * ratio; }

private:
    Point from_;
    Point to_;
};

/// Sets out towards the middle point and arrives from there.
class Byzier final : public ICurve {
public:
    Byzier(const Point& from, const Point& middle, const Point& to)
        : from_(from), middle_(middle), to_(to) {}
    void update(const Point& from, const Point& middle, const Point& to) {
        from_ = from;
        middle_ = middle;
        to_ = to;
    }

    /// The length of the two straight ways: to the middle point, and on from it.
    double length() const override { return (middle_ - from_).length() + (to_ - middle_).length(); }
    Point pointByRatio(double ratio) const override {
        const Point out = from_ + (middle_ - from_) * ratio;
        const Point in = middle_ + (to_ - middle_) * ratio;
        return out * (1 - ratio) + in * ratio;
    }

private:
    Point from_;
    Point middle_;
    Point to_;
};

/// One way after another. `share` is the part of the time that the first one takes, however long it
/// is.
class JoinedCurve final : public ICurve {
public:
    JoinedCurve(double share, Ref<const ICurve> first, Ref<const ICurve> second)
        : share_(share), first_(std::move(first)), second_(std::move(second)) {}

    double length() const override { return first_->length() + second_->length(); }
    Point pointByRatio(double ratio) const override {
        if (ratio < share_) return first_->pointByRatio(ratio / share_);
        return second_->pointByRatio((ratio - share_) / (1 - share_));
    }

private:
    const double share_;
    const Ref<const ICurve> first_;
    const Ref<const ICurve> second_;
};

/// Another curve, moved by an offset that can change: it stays above a button that moves.
class CurveWithOffset final : public ICurve {
public:
    explicit CurveWithOffset(Ref<const ICurve> curve) : curve_(std::move(curve)) {}
    void offset(double x, double y) { offset_ = {x, y}; }

    double length() const override { return curve_->length(); }
    Point pointByRatio(double ratio) const override {
        return curve_->pointByRatio(ratio) + offset_;
    }

private:
    const Ref<const ICurve> curve_;
    Point offset_;
};

}  // namespace utils
