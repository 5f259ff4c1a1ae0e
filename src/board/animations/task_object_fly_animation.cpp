/*
 * Two tweens of equal length run side by side, one for each axis, and their different easings bend
 * the path into a curve.
 */
#include "board/animations/task_object_fly_animation.h"

#include "board/animations/animation_factory.h"

namespace view::games {

// A way of 500 with a unit of 100 and 0.1 seconds per unit takes 0.5 seconds. `from` serves only
// to measure the way, and `unitLength` must not be zero.
TaskObjectFlyAnimation::TaskObjectFlyAnimation(const Ref<DisplayObject>& object, const Point& from,
                                               const Point& to, IAnimationFactory& factory,
                                               double timePerUnit, double unitLength,
                                               CurveType curve, double endScale)
    : ParallelAnimation(&factory.clock()), time_((to - from).length() / unitLength * timePerUnit) {
    // The axis with easeOut runs ahead and then slows down: y for a convex path, x otherwise. The
    // scale shares the tween of x, and so its easing.
    const bool convex = curve == CurveType::CONVEX;
    addAnimation(
        &factory.getTweenAnimation(object, time_, convex ? easing::linear : easing::easeOut)
             ->animate(Tween::X, to.x)
             .animate(Tween::Scale, endScale));
    addAnimation(
        &factory.getTweenAnimation(object, time_, convex ? easing::easeOut : easing::linear)
             ->animate(Tween::Y, to.y));
}

}  // namespace view::games
