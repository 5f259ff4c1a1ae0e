#pragma once

#include <utility>
#include <vector>

#include "platform/core/object.h"
#include "platform/display/easing.h"

namespace utils {

/// A number for each moment, or for each share of the way.
class IAnimation : public virtual Object {
public:
    virtual double getRatio(double t) const = 0;
};

/// From one number to another while `t` goes from 0 to 1.
class EasingAnimation final : public IAnimation {
public:
    EasingAnimation(double start, double end, Easing easing = easing::linear)
        : start_(start), end_(end), easing_(std::move(easing)) {}

    double getRatio(double t) const override { return start_ + (end_ - start_) * easing_(t); }

private:
    const double start_;
    const double end_;
    const Easing easing_;
};

class ConstValueAnimation final : public IAnimation {
public:
    explicit ConstValueAnimation(double value) : value_(value) {}

    double getRatio(double) const override { return value_; }

private:
    const double value_;
};

/// Animations one after another, each for its seconds: a pause, a hop, a wobble.
class ITrackAnimation : public IAnimation {
public:
    ITrackAnimation* add(double seconds, Ref<const IAnimation> animation);

    /// In seconds.
    double overallDuration() const { return end_; }

protected:
    /// The value at a moment, or `before` where the track hasn't begun. Once it is over the last
    /// value stays.
    double valueAt(double seconds, double before) const;
    double lastValue() const;

private:
    struct Segment {
        double start;
        double seconds;
        Ref<const IAnimation> animation;
    };

    std::vector<Segment> segments_;
    double end_ = 0;
};

/// A track that its user begins anew when it is over.
class CycleAnimation final : public ITrackAnimation {
public:
    double getRatio(double seconds) const override { return valueAt(seconds, 0); }
};

/// A track that is over once: before it begins it shows its last value, too.
class OneTimeAnimation final : public ITrackAnimation {
public:
    /// Asked `asRatio`, 0 to 1 stands for the whole track instead of seconds.
    explicit OneTimeAnimation(bool asRatio = false) : asRatio_(asRatio) {}

    double getRatio(double t) const override {
        return valueAt(asRatio_ ? t * overallDuration() : t, lastValue());
    }

private:
    const bool asRatio_;
};

}  // namespace utils
