#pragma once

#include "platform/core/object.h"
#include "platform/display/geometry.h"

class DisplayObject;

/// A finger, or the mouse. It keeps the target that it began on until it ends, wherever it goes.
struct Touch {
    enum class Phase : uint8_t { Hover, Began, Moved, Stationary, Ended };

    /// Where it is, and where it was when last reported, in the space of `object`.
    Point location(const DisplayObject& object) const;
    Point previousLocation(const DisplayObject& object) const;
    /// Whether the target is `object` or something inside it.
    bool isTouching(const DisplayObject* object) const;

    int id = 0;
    Phase phase = Phase::Hover;
    /// In stage units.
    Point position;
    Point previous;
    /// 1 for a tap, 2 for the second of two quick ones; 0 once it has moved too far to be a tap.
    int tapCount = 0;
    /// Seconds of the stage's clock.
    double time = 0;
    Ref<DisplayObject> target;
};
