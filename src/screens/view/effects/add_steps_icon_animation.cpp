/*
 * Runs scale, rotation and position on one shared time, then disables itself and calls onComplete.
 * The base class's track gives the scale; show() reads the other tracks at time_ and applies them
 * all together.
 */
#include "screens/view/effects/add_steps_icon_animation.h"

#include "screens/utils/tween/track.h"

namespace view {
namespace {

Ref<const ITrackAnimation> flight(double from, double to) {
    // Stands still for 0.9 seconds, then travels for 0.7: it arrives at 1.6, shortly before the
    // scale track ends at 1.7.
    return track(from, {{0.9, from}, {0.7, to, easing::easeOut}});
}

}  // namespace

AddStepsIconAnimation::AddStepsIconAnimation(DisplayObject* target, const Point& end)
    : TrackEffect(target, track(0, {{0.5, 1.4, easing::easeOutBack},
                                    {0.5, 1.5},
                                    {0.7, 0, easing::easeIn}})),
      rotation_(track(0, {{0.4, -0.05, easing::easeIn}, {0.4, 0, easing::easeIn}})),
      x_(flight(target->x(), end.x)),
      y_(flight(target->y(), end.y)) {}

void AddStepsIconAnimation::advanceTime(double seconds) {
    if (!enabled()) return;
    TrackEffect::advanceTime(seconds);
    if (time_ < duration() - SAME_MOMENT) return;
    // Disabling comes before the callback, so later ticks return at the top and don't call it
    // again.
    setEnabled(false);
    if (onComplete) onComplete();
}

void AddStepsIconAnimation::show(DisplayObject& target, double value) {
    target.setScale(value);
    target.setRotation(rotation_->getRatio(time_));
    target.setPosition(x_->getRatio(time_), y_->getRatio(time_));
}

}  // namespace view
