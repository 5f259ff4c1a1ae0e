/*
 * Shows a bush in one of three forms: a still picture, the idle animation of a hidden rabbit, or
 * the film of a rabbit hopping in or out. takeOff() clears the old form before another is put in.
 * A hop ends in endHop(), which brings the bush back and then calls whoever asked for the hop.
 */
#include "view/games/components/creatures/rabbit_in_bushes_view.h"

#include "view/games/animations/animation_factory.h"
#include "view/games/components/creatures/rabbit_in_bushes_default_animation.h"

namespace view::games {

void RabbitInBushesView::createImage(bool) {
    hasHiddenRabbit_ = component().params().hasHiddenRabbit;
    showBush();
}

DisplayObject* RabbitInBushesView::displayObject() const {
    if (hop_) return hop_.get();
    if (image()) return image();
    return defaultAnimationAs<RabbitInBushesDefaultAnimation>();
}

void RabbitInBushesView::showBush() {
    takeOff();
    // On a live board the idle animation gives the rabbit away at level 1, and at other levels the
    // picture is asked for without it. Without an animation factory the picture itself shows the
    // rabbit.
    if (animationFactory() && hasHiddenRabbit_ && currentLevel() == 1) return addDefaultAnimation();
    GameComponentParams bush = component().params();
    bush.level = currentLevel();
    bush.hasHiddenRabbit = hasHiddenRabbit_ && !animationFactory();
    addImage(resources().getComponentImage(idOf(bush)));
}

void RabbitInBushesView::hop(bool in, Callback onComplete) {
    // A hop still under way is finished first, so that its callback is called and not lost.
    if (hop_) endHop();
    takeOff();
    // It is not one of the pool's: it may run backwards.
    hop_ = make<BaseFrameClip>(&clock(),
                               resources().getTextures("game_m3anim_rabbit_in_bushes_find_"));
    if (!in) hop_->reverseFrames();
    hop_->setCurrentFrame(0);
    hop_->alignPivot();
    hop_->setPosition(cellCentre());
    addChild(hop_);
    onHopComplete_ = std::move(onComplete);
    hop_->start(whileThere([this] { endHop(); }));
}

void RabbitInBushesView::endHop() {
    showBush();
    // The callback is taken out before the call, so it may start another hop and leave a new one
    // here.
    if (const Callback call = std::exchange(onHopComplete_, nullptr)) call();
}

std::vector<Ref<Object>> RabbitInBushesView::onDestroyerApplied(DestroyerType destroyer,
                                                                const DestroyTarget& target) {
    if (destroyer == DestroyerType::RABBIT_IN_BUSHES_MANAGER) {
        // This destroyer does no damage: the flag flips, while level and picture stay as they are
        // until the next showBush().
        hasHiddenRabbit_ = !hasHiddenRabbit_;
        return {};
    }
    if (hop_) endHop();
    setCurrentLevel(target.targetComponentLevelAfterDestroy);
    if (target.targetComponentDestroyed()) {
        takeOff();
    } else {
        showBush();
    }
    return {};
}

void RabbitInBushesView::takeOff() {
    if (hop_) std::exchange(hop_, nullptr)->release();
    releaseImage();
    releaseDefaultAnimation();
}

void RabbitInBushesView::release() {
    onHopComplete_ = nullptr;
    takeOff();
    TouchableGameComponentView::release();
}

}  // namespace view::games
