/*
 * Plays the idle film of a rabbit in its bush again and again, at a period of its own, and tells
 * the event dispatcher before a showing starts.
 */
#include "view/games/components/creatures/rabbit_in_bushes_default_animation.h"

#include "view/games/animations/animation_factory.h"
#include "view/games/field/game_gui_resource_manager.h"

namespace view::games {

RabbitInBushesDefaultAnimation::RabbitInBushesDefaultAnimation(const GameComponentParams&,
                                                               IAnimationFactory& factory,
                                                               bool centred)
    : PeriodicallyRepeatFrameClipAnimation(
          &factory.clock(),
          factory.resourceManager().getTextures("game_m3anim_rabbit_in_bushes_idle_")),
      factory_(factory) {
    // The period is drawn once per bush, which keeps bushes from stirring in step: a draw of 0.4
    // gives 5 + 2.5 * 0.4 = 6.
    setPlayPeriod(5 + 2.5 * factory.random().next());
    // It stands for the whole bush.
    setTouchable(true);
    if (centred) alignPivot();
}

void RabbitInBushesDefaultAnimation::preStartAction() {
    factory_.eventDispatcher().dispatchEvent(GameEventType::DEFAUL_ANIMATION,
                                             GameEventTargetType::RABBIT_IN_BUSHES);
}

}  // namespace view::games
