/*
 * Lays an additive effect over the bottle's picture: sparkles while it is whole, a pulsing glow
 * once it is activated. setState() picks the effect, and sparkle() and glow() return early when
 * theirs is already there, so a repeated state changes nothing.
 */
#include "view/games/components/barriers/bottle_ice_view.h"

#include "view/games/animations/animation_factory.h"

namespace view::games {

void BottleIceView::createImage(bool centred) {
    TouchableGameComponentView::createImage(centred);
    // Without an animation factory there is nothing to get clips from, and the bare picture stays.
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
    if (glow_) return;
    // The glow reaches into the cells around.
    if (parent()) parent()->addChild(this);
    giveBack(sparkles_);
    glow_ = resources().getImage("game_m3anim_active_bottle1_ice2");
    glow_->setTouchable(false);
    glow_->setBlendMode(BlendMode::Additive);
    glow_->setAlpha(0.3);
    addChild(glow_);
    fadeGlow(0.65).setRepeatCount(0).setReverse(true);
}

Tween& BottleIceView::fadeGlow(double alpha) {
    const Ref<Tween> tween = make<Tween>(glow_.get(), 0.65);
    // Clearing comes before adding, or the new tween would go too. It also ends the pulse, which
    // would otherwise work against the fade to 0.
    clock().removeTweens(glow_.get());
    clock().add(tween);
    return tween->fadeTo(alpha);
}

void BottleIceView::onDestroyAnimationAdded() {
    giveBack(sparkles_);
    if (glow_) fadeGlow(0);
    TouchableGameComponentView::onDestroyAnimationAdded();
}

void BottleIceView::release() {
    giveBack(sparkles_);
    if (glow_) clock().removeTweens(glow_.get());
    giveBack(glow_);
    TouchableGameComponentView::release();
}

}  // namespace view::games
