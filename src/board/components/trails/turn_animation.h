#pragma once

#include <cmath>
#include <numbers>

#include "board/animations/animation_factory.h"

namespace view::games {

/// A traveller turns to a new heading, the shorter way round from how it stands at the start.
inline Ref<TweenCommandAnimation> getTurnAnimation(IAnimationFactory& factory,
                                                   DisplayObject& figure, double angle,
                                                   double seconds) {
    Ref<TweenCommandAnimation> turn = factory.getTweenAnimation(&figure, seconds);
    turn->animate(Tween::Rotation, angle).before([&figure, angle] {
        figure.setRotation(angle + std::remainder(figure.rotation() - angle, 2 * std::numbers::pi));
    });
    return turn;
}

}  // namespace view::games
