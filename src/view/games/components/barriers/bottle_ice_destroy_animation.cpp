/*
 * Shows what a hit does to a bottle of ice. A hit that leaves it standing takes the short way:
 * play() sounds, switches the view to its activated state and reports at once. A hit that destroys
 * it goes to the base class's play(), for which the other overrides supply splinters, frost and
 * sound.
 */
#include "view/games/components/barriers/bottle_ice_destroy_animation.h"

#include "view/games/components/barriers/bottle_ice_view.h"
#include "view/games/field/game_cell_view.h"

namespace view::games {
namespace {

/// From here on the film of breaking ice shows nothing but splinters.
constexpr int FIRST_SPLINTERS = 2;

constexpr uint32_t FROST_COLOUR = 0x5AB4FF;
constexpr double FROST_TIME = 0.5;

}  // namespace

void BottleIceDestroyAnimation::play() {
    if (target_.targetComponentDestroyed()) return ComponentDestroyAnimation::play();
    sound(GameEventType::ACTIVATE, idOf(component().params()));
    viewAs<BottleIceView>().setState(BottleIceState::ACTIVATED);
    report();
}

Ref<IAnimation> BottleIceDestroyAnimation::createDestroyAnimation() {
    const Ref<BaseFrameClip> splinters =
        factory_.getComponentDestroyFrameClipAnimation(GameComponentType::ICE, 2);
    splinters->setCurrentFrame(FIRST_SPLINTERS);
    return splinters;
}

void BottleIceDestroyAnimation::beforeStart() {
    // A powerup's smash throws no frost and gets the plain DESTROY sound in dispatchEvent().
    if (smashed()) return;
    GameGuiResourceManager& pictures = factory_.resourceManager();
    const Ref<BoardImage> frost = pictures.getImage("game_m3anim_additional_bomb_wave");
    // The tweens below fade the frost but don't take it away, so the cell view is given it to
    // release.
    cellView_->addObjectToRelease(frost);
    place(*frost, *componentView_, *factory_.layers().top);
    frost->setTouchable(false);
    frost->setBlendMode(BlendMode::Additive);
    frost->setColor(FROST_COLOUR);
    frost->setAlpha(0.55);

    // Level 1 gives 2 * 1 + 3 = 5 cell widths across. The frost starts at an eighth of its final
    // scale.
    const double reach = (2 * component().params().level + 3) * pictures.cellWidth();
    const double scale = reach / frost->width();
    frost->setScale(scale / 8);
    factory_.getTweenAnimation(frost, FROST_TIME, easing::easeOut)
        ->animate(Tween::Scale, scale)
        .start();
    factory_.getTweenAnimation(frost, FROST_TIME, easing::easeIn)->animate(Tween::Alpha, 0).start();
}

void BottleIceDestroyAnimation::dispatchEvent() {
    sound(smashed() ? GameEventType::DESTROY : GameEventType::DESTROY_WITH_EFFECT,
          idOf(component().params()));
}

}  // namespace view::games
