#pragma once

#include <numbers>

#include "platform/display/clock.h"
#include "platform/display/images.h"
#include "utils/package.h"

namespace utils {

/// Turns round and round, for as long as its user keeps it on a clock.
class RotateSprite : public Container, public IAnimatable {
public:
    /// The seconds of a full turn.
    double rotationTime() const { return rotationTime_; }
    void setRotationTime(double seconds) { rotationTime_ = seconds; }
    bool clockwise() const { return clockwise_; }
    void setClockwise(bool clockwise) { clockwise_ = clockwise; }

    void advanceTime(double seconds) override {
        const double angle = 2 * std::numbers::pi * seconds / rotationTime_;
        setRotation(rotation() + (clockwise_ ? angle : -angle));
    }
    const PropertyTable* properties() const override;

private:
    double rotationTime_ = 2;
    bool clockwise_ = true;
};

/// A world in which things stand before one another: by their `ZOrder`, and of equal ones the lower
/// on the screen in front.
class SpriteWithDeepSorting : public Container {
public:
    void init() override;
};

/// Outlives the container that it is in, with all that it holds.
class UndisposedSprite : public Container {
public:
    void dispose() override {}
    void disposePlease() { Container::dispose(); }
};

/// The ellipse that fits an object, beside it in its parent, to be made its mask: a friend's photo.
class EllipticMask final : public Canvas {
public:
    explicit EllipticMask(DisplayObject* target) : target_(target) {}
    void init() override;

private:
    const Weak<DisplayObject> target_;
};

}  // namespace utils
