#include "board/animations/hint/hint_animations.h"

#include "board/field/game_object_view.h"

namespace view::games {
namespace {

/// As a share of a cell.
constexpr double NUDGE = 1.0 / 6;

constexpr double SCALE_TIME = 0.75;
constexpr double ROTATION_TIME = 0.3;

}  // namespace

ItemBlinkAnimation::ItemBlinkAnimation(IAnimationFactory& factory, SwapingViews pieces,
                                       double stepTime, int playCount)
    : ParallelAnimation(&factory.clock()), pieces_(std::move(pieces)) {
    for (const Ref<GameObjectView>& each : pieces_) {
        each->showHelpImage();
        if (!each->helpImage()) continue;
        addAnimation(&factory
                          .getTweenAnimation(each->helpImage(), stepTime, easing::linear,
                                             2 * playCount, true)
                          ->animate(Tween::Alpha, 1));
    }
}

void ItemBlinkAnimation::stop() {
    ParallelAnimation::stop();
    for (const Ref<GameObjectView>& each : pieces_) each->hideHelpImage();
}

DirectionMoveAnimation::DirectionMoveAnimation(IAnimationFactory& factory,
                                               Ref<DisplayObject> object, DirectionType direction,
                                               double stepTime, int playCount)
    : TweenCommandAnimation(std::move(object), stepTime, easing::linear, &factory.clock(), &factory,
                            2 * playCount, true),
      rest_{target().x(), target().y()} {
    const MoveVector way = moveVector(direction);
    const GameGuiResourceManager& board = factory.resourceManager();
    animate(Tween::X, rest_.x + way.columns * board.cellWidth() * NUDGE);
    animate(Tween::Y, rest_.y + way.rows * board.cellHeight() * NUDGE);
}

void DirectionMoveAnimation::stop() {
    if (executing()) target().setPosition(rest_);
    TweenCommandAnimation::stop();
}

ExpandAndRotateAnimation::ExpandAndRotateAnimation(IAnimationFactory& factory,
                                                   Ref<DisplayObject> object, double scale,
                                                   double angle, bool loop)
    : TweenCommandAnimation(std::move(object), 0, easing::linear, &factory.clock(), &factory),
      steps_{{{Tween::Scale, scale, SCALE_TIME},
              {Tween::Rotation, -angle, ROTATION_TIME},
              {Tween::Rotation, angle, 2 * ROTATION_TIME},
              {Tween::Rotation, 0, ROTATION_TIME},
              {Tween::Scale, 1, SCALE_TIME}}},
      loop_(loop) {}

void ExpandAndRotateAnimation::execute() {
    const Step& step = steps_[step_];
    reset(&target(), step.seconds);
    animate(step.property, step.end);
    TweenCommandAnimation::execute();
}

void ExpandAndRotateAnimation::onTweenComplete() {
    step_ = (step_ + 1) % steps_.size();
    if (step_ > 0 || loop_) {
        execute();
    } else {
        complete();
    }
}

void ExpandAndRotateAnimation::stop() {
    if (executing()) {
        target().setScale(1);
        target().setRotation(0);
    }
    step_ = 0;
    TweenCommandAnimation::stop();
}

}  // namespace view::games
