#pragma once

#include <vector>

#include "platform/core/object.h"
#include "platform/display/geometry.h"

class DisplayObject;

/// A finger, or the mouse. It keeps the target that it began on until it ends, wherever it goes,
/// and even when the target leaves the stage meanwhile: a list goes on scrolling when the row under
/// the finger is gone.
struct Touch {
    enum class Phase : uint8_t { Hover, Began, Moved, Stationary, Ended };

    /// Null once the target has ended.
    DisplayObject* target() const { return path.empty() ? nullptr : path.front().get(); }
    /// Whether the target is `object` or was something inside it when the touch began.
    bool isTouching(const DisplayObject* object) const;

    /// Where it is, and where it was when last reported, in the space of `object`.
    Point location(const DisplayObject& object) const;
    Point previousLocation(const DisplayObject& object) const;

    int id = 0;
    Phase phase = Phase::Hover;
    /// In stage units.
    Point position;
    Point previous;
    Point start;
    /// 1 for a tap, 2 for the second of two quick ones; 0 once it has moved too far to be a tap.
    int tapCount = 0;
    /// The system took the touch away: it ended, but the player didn't mean it.
    bool cancelled = false;
    /// Seconds of the stage's clock.
    double time = 0;
    /// The target and its ancestors up to the stage, as they were when the touch began.
    std::vector<Weak<DisplayObject>> path;
};
