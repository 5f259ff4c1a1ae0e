#pragma once

#include <functional>

#include "screens/view/effects/track_effects.h"

namespace view {

/// The sign of more moves: swells where it stands, tips over a little and flies into their counter.
class AddStepsIconAnimation final : public TrackEffect {
public:
    /// `end` lies in the space in which the target has its place.
    AddStepsIconAnimation(DisplayObject* target, const Point& end);

    void advanceTime(double seconds) override;

    std::function<void()> onComplete;

private:
    void show(DisplayObject& target, double value) override;

    const Ref<const ITrackAnimation> rotation_;
    const Ref<const ITrackAnimation> x_;
    const Ref<const ITrackAnimation> y_;
};

}  // namespace view
