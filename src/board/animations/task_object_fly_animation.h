#pragma once

#include "board/animations/core/composite_animations.h"
#include "board/screen/task_views.h"

namespace view::games {

/// Something collected flies to its goal. It must be in its container already, at `from`.
class TaskObjectFlyAnimation final : public ParallelAnimation {
public:
    /// It takes `timePerUnit` seconds for each `unitLength` of the straight distance.
    TaskObjectFlyAnimation(const Ref<DisplayObject>& object, const Point& from, const Point& to,
                           IAnimationFactory& factory, double timePerUnit, double unitLength,
                           CurveType curve, double endScale = 1);

    double time() const { return time_; }

private:
    double time_;
};

}  // namespace view::games
