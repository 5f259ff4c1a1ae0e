#pragma once

#include "board/animations/destroy/component_destroy_animation.h"
#include "board/screen/task_views.h"

// What the hits on snails, caterpillars, totems, radishes and rabbits share: they don't break, but
// leave in one piece.

namespace view::games {

/// A thing flies from where it is to its goal, reached or not, and is complete when that has
/// counted it. One without a goal fades away.
class FlyToTaskAnimation final : public CommandAnimation {
public:
    FlyToTaskAnimation(IAnimationFactory& factory, std::string goal, Ref<DisplayObject> object,
                       CurveType curve = CurveType::CONCAVE, int count = 1)
        : factory_(factory),
          goal_(std::move(goal)),
          object_(std::move(object)),
          curve_(curve),
          count_(count) {}

private:
    void execute() override;

    IAnimationFactory& factory_;
    std::string goal_;
    Ref<DisplayObject> object_;
    CurveType curve_;
    int count_;
};

/// Where an object stands on the stage.
Point globalPositionOf(const DisplayObject& object);

/// The y, in its own layer, at which an object of that height has fallen out of sight.
double belowTheScreen(const DisplayObject& object, double height);

}  // namespace view::games
