/*
 * The view shows one of two effects over its cell, sparkles or a pulsing glow, and setState()
 * switches between them. A hit that leaves the bottle standing only changes that state and
 * reports; the last hit takes the course of the base class, with a film of splinters, a wave of
 * frost and a sound chosen here. The frost runs on its own tweens, started apart from the film.
 */
#include "board/components/barriers/bottle_ice_view.h"

#include "board/animations/animation_factory.h"
#include "board/field/game_cell_view.h"

namespace view::games {
namespace {

/// From here on the film of breaking ice shows nothing but splinters.
constexpr int FIRST_SPLINTERS = 2;

constexpr uint32_t FROST_COLOUR = 0x5AB4FF;
constexpr double FROST_TIME = 0.5;

}  // namespace

void BottleIceView::createImage(bool centred) {
    TouchableGameComponentView::createImage(centred);
    // Without a factory there is nothing to supply the effects, so the view stays still. A level
    // below zero means that the bottle is cracked already.
    if (!animationFactory()) return;
    setState(component().level() < 0 ? BottleIceState::ACTIVATED : BottleIceState::NOTACTIVATED);
}

void BottleIceView::setState(BottleIceState state) {
    if (state == BottleIceState::ACTIVATED) {
        glow();
    } else {
        sparkle();
    }
}

void BottleIceView::sparkle() {
    if (sparkles_) return;
    sparkles_ =
        animationFactory()->getAnimation("game_m3anim_sparkles_bottle1_ice2_", true, 6, true);
    sparkles_->setBlendMode(BlendMode::Additive);
    addChild(sparkles_);
    sparkles_->start();
}

void BottleIceView::glow() {
    // A second call would leave the first glow behind as a child that release() no longer knows.
    if (glow_) return;
    // Goes on top of its layer, as the glow reaches into the cells around.
    if (parent()) parent()->addChild(this);
    giveBack(sparkles_);
    glow_ = resources().getImage("game_m3anim_active_bottle1_ice2");
    glow_->setTouchable(false);
    glow_->setBlendMode(BlendMode::Additive);
    glow_->setAlpha(0.3);
    addChild(glow_);
    // The brightness swings between 0.3 and 0.65, with 0.65 seconds for each way.
    fadeGlow(0.65).setRepeatCount(0).setReverse(true);
}

// Needs `glow_` to be set. Older tweens go first, or two of them would set the same alpha. The
// clock holds the new one, which keeps the returned reference valid after the local Ref is gone.
Tween& BottleIceView::fadeGlow(double alpha) {
    const Ref<Tween> tween = make<Tween>(glow_.get(), 0.65);
    clock().removeTweens(glow_.get());
    clock().add(tween);
    return tween->fadeTo(alpha);
}

void BottleIceView::onDestroyAnimationAdded() {
    giveBack(sparkles_);
    // Replaces the pulse with a single fade from the present brightness.
    if (glow_) fadeGlow(0);
    TouchableGameComponentView::onDestroyAnimationAdded();
}

void BottleIceView::release() {
    giveBack(sparkles_);
    // The tween points to the glow, so it leaves the clock before the picture is given back.
    if (glow_) clock().removeTweens(glow_.get());
    giveBack(glow_);
    TouchableGameComponentView::release();
}

void BottleIceDestroyAnimation::play() {
    // A hit that only cracks the bottle plays no film: the view changes at once and the hit is
    // reported right away.
    if (target_.targetComponentDestroyed()) return ComponentDestroyAnimation::play();
    sound(GameEventType::ACTIVATE, soundTarget());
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
    // Only a bottle that bursts by itself sends out frost.
    if (smashed()) return;
    GameGuiResourceManager& pictures = factory_.resourceManager();
    const Ref<BoardImage> frost = pictures.getImage("game_m3anim_additional_bomb_wave");
    // The cell view is told to release the frost, as its tweens are not part of this animation.
    cellView_->addObjectToRelease(frost);
    place(*frost, *componentView_, *factory_.layers().top);
    frost->setTouchable(false);
    frost->setBlendMode(BlendMode::Additive);
    frost->setColor(FROST_COLOUR);
    frost->setAlpha(0.55);

    // At level 1 the frost grows to 5 cells across, two beyond the bottle on each side. With cells
    // of 60 and a picture 150 wide, the scale runs from 0.25 to 2. The width is read before
    // scaling, since it changes with the scale.
    const double reach = (2 * component().params().level + 3) * pictures.cellWidth();
    const double scale = reach / frost->width();
    frost->setScale(scale / 8);
    factory_.getTweenAnimation(frost, FROST_TIME, easing::easeOut)
        ->animate(Tween::Scale, scale)
        .start();
    factory_.getTweenAnimation(frost, FROST_TIME, easing::easeIn)->animate(Tween::Alpha, 0).start();
}

void BottleIceDestroyAnimation::dispatchEvent() {
    sound(smashed() ? GameEventType::DESTROY : GameEventType::DESTROY_WITH_EFFECT, soundTarget());
}

std::string BottleIceDestroyAnimation::soundTarget() const {
    const std::string id = idOf(component().params());
    return find<GameEventTargetType>(id) ? id : "bottle1_ice2";
}

}  // namespace view::games
