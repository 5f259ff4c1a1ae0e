#pragma once

#include "view/games/animations/component_default_animation.h"

namespace view::games {

/// Now and then the rabbit peeps out of its bush.
class RabbitInBushesDefaultAnimation final : public PeriodicallyRepeatFrameClipAnimation,
                                             public IComponentDefaultAnimation {
public:
    RabbitInBushesDefaultAnimation(const GameComponentParams& params, IAnimationFactory& factory,
                                   bool centred = true);

    DisplayObject& displayObject() override { return *this; }

private:
    void preStartAction() override;

    IAnimationFactory& factory_;
};

}  // namespace view::games
