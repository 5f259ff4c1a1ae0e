/*
 * Sends an object to its goal, or fades it out when there is no such goal, and completes the
 * command after either.
 */
#include "board/components/carry_away.h"

#include "platform/display/stage.h"

namespace view::games {

void FlyToTaskAnimation::execute() {
    // Holds a Ref to the command, which keeps it alive until the flight or the fade calls back.
    const auto done = [self = Ref(this)] { self->complete(); };
    if (!factory_.hasGoal(goal_)) {
        factory_.getDestroyAnimation(object_)->start([done](ICommand&) { done(); });
        return;
    }
    factory_.updateGoal({.taskID = goal_,
                         .count = count_,
                         .flyObject = true,
                         .flyGlobalStartPosition = globalPositionOf(*object_),
                         .objectToFly = object_,
                         .scaleObject = true,
                         .curveType = curve_,
                         .onComplete = done});
}

Point globalPositionOf(const DisplayObject& object) {
    return object.parent()->localToGlobal({object.x(), object.y()});
}

double belowTheScreen(const DisplayObject& object, double height) {
    // With a layer that matches a stage 1000 high, an object 80 high gets 1000 + 120 = 1120.
    return object.parent()->globalToLocal({0, object.stage()->stageHeight()}).y + 1.5 * height;
}

}  // namespace view::games
