#pragma once

#include "board/animations/animation_factory.h"

// How the board points at a move. A play count of 0 means: until it is stopped.

namespace view::games {

/// Brighter pictures over the pieces of a match come and go.
class ItemBlinkAnimation final : public ParallelAnimation {
public:
    ItemBlinkAnimation(IAnimationFactory& factory, SwapingViews pieces, double stepTime,
                       int playCount);

    /// Takes the brighter pictures off.
    void stop() override;

private:
    SwapingViews pieces_;
};

/// A piece leans towards the cell to which it should go, and back.
class DirectionMoveAnimation final : public TweenCommandAnimation {
public:
    DirectionMoveAnimation(IAnimationFactory& factory, Ref<DisplayObject> object,
                           DirectionType direction, double stepTime, int playCount);

    /// Puts the piece back in its place at once.
    void stop() override;

private:
    Point rest_;
};

/// A powerup swells, shakes its head and shrinks again.
class ExpandAndRotateAnimation final : public TweenCommandAnimation {
public:
    ExpandAndRotateAnimation(IAnimationFactory& factory, Ref<DisplayObject> object, double scale,
                             double angle, bool loop = false);

    /// Lets the powerup stand straight at once.
    void stop() override;

private:
    struct Step {
        Tween::Property property;
        double end;
        double seconds;
    };

    void execute() override;
    void onTweenComplete() override;

    std::array<Step, 5> steps_;
    size_t step_ = 0;
    bool loop_;
};

}  // namespace view::games
