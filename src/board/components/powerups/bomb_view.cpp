/*
 * Drives a bomb's skeleton with clips and sounds chosen by its level. A selection signal switches
 * between two looping clips, and a hit cuts that link and pauses the skeleton. The destroy
 * animations then either blow the bomb up with a sound and a shake, or play a plain destroy clip
 * for it.
 */
#include "board/components/powerups/bomb_view.h"

#include "match3/powerups/bomb.h"
#include "screens/model/displayAnimation/display_animation.h"

namespace view::games {

void BombView::createImage(bool centred) {
    SkeletalComponentView::createImage(centred);
    // With no skeleton there is nothing to loop, and the selection is not followed.
    if (!displayAnimation()) return;
    loop();
    selection_ =
        static_cast<Bomb&>(component()).selectionChanged().add(this, [this](bool selected) {
            setSelected(selected);
        });
}

// Level 2 turns "idle" into "idle2".
std::string BombView::ofItsSize(const std::string& animation) const {
    return animation + std::to_string(component().params().level);
}

void BombView::sound(GameEventType event) const {
    animationFactory()->eventDispatcher().dispatchEvent(event, find<GameEventTargetType>(bombId()));
}

void BombView::appear(Object* owner, Callback onCreate) {
    setVisible(true);
    sound(GameEventType::CREATE);
    displayAnimation()
        ->playAnimation(ofItsSize("create"), false)
        ->onEvent("onCreate", owner, std::move(onCreate))
        ->onComplete(this, [this] {
            // A hit removes the slot, so a creation clip that is cut off by it does not start the
            // loop over the explosion.
            if (selection_.connected()) loop();
        });
}

void BombView::setSelected(bool selected) {
    // A repeated signal stops here, before it could sound again or restart the loop.
    if (std::exchange(selected_, selected) == selected) return;
    if (selected) sound(GameEventType::SELECT);
    loop();
}

std::vector<Ref<Object>> BombView::onDestroyerApplied(DestroyerType, const DestroyTarget&) {
    setEnabled(false);
    selection_.remove();
    if (displayAnimation()) displayAnimation()->pause();
    return {};
}

void BombView::release() {
    selection_.remove();
    SkeletalComponentView::release();
}

void BombComplexDestroyAnimation::play() {
    const std::string id = viewAs<BombView>().bombId();
    const int level = target_.targetComponentLevel;
    sound(GameEventType::DESTROY, id);
    throwRewardCoin();
    if (factory_.goalWants(id)) countForGoal(id);
    explode("destroy" + std::to_string(level));
    shakeBoard(level);
}

void BombSimpleDestroyAnimation::play() {
    applyHit();
    const std::string id = viewAs<BombView>().bombId();
    if (factory_.goalWants(id)) countForGoal(id);
    playClip(factory_.getDestroyAnimation(componentView_->displayObject()));
}

}  // namespace view::games
