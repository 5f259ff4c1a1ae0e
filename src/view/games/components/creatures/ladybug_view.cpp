/*
 * Shows a ladybug on its stand and plays its waking, sitting and flying films in one container.
 * setState() moves it on, and play() replaces the film that was there before. While it wakes, a
 * hold on the destroy trigger keeps back those who wait for that trigger.
 */
#include "view/games/components/creatures/ladybug_view.h"

#include "view/games/animations/animation_factory.h"

namespace view::games {

void LadybugView::createImage(bool centred) {
    stand_ = resources().getComponentImage("ladybug_stand", centred);
    addChild(stand_);
    TouchableGameComponentView::createImage(centred);
    if (!animationFactory()) return;
    bug_ = addCentredContainer();
    putInto(*bug_, image());
    // A level of 0 or less means that it is already awake: it sits down without the sound, the
    // film or the hold of wakeUp().
    if (component().level() > 0) return;
    state_ = LadybugState::ACTIVATED;
    sit();
}

void LadybugView::setState(LadybugState state) {
    if (std::exchange(state_, state) == state) return;
    if (state == LadybugState::ACTIVATED) wakeUp();
    if (state == LadybugState::DESTROYED) takeOff();
}

void LadybugView::wakeUp() {
    wakingUp_ = animationFactory()
                    ->getAnimationsSuspendedTrigger(DESTROY_SUSPENDED_TRIGGER_KEY)
                    ->suspend(this);
    playSound(GameEventType::ACTIVATE);
    play("game_m3anim_ladybug_activate_", false, [this] {
        sit();
        endWakingUp();
    });
}

void LadybugView::endWakingUp() {
    // Emptying the member first makes a second call harmless; both the end of waking and the
    // take-off come here.
    if (const Ref<ISuspended> hold = std::exchange(wakingUp_, nullptr)) hold->release();
}

void LadybugView::sit() {
    play("game_m3anim_ladybug_idle_", false);
}

void LadybugView::takeOff() {
    playSound(GameEventType::FLY);
    play("game_m3anim_ladybug_fly_", true);
    animationFactory()->getDestroyAnimation(stand_, 0.5)->start();
    // The flying film has replaced the waking one, whose callback may then not come, so the hold
    // is released here too.
    endWakingUp();
}

void LadybugView::play(const std::string& film, bool loop, Callback onComplete) {
    image()->setVisible(false);
    giveBack(clip_);
    clip_ = animationFactory()->getAnimation(film, loop, 12, true);
    putInto(*bug_, clip_);
    clip_->start(whileThere(std::move(onComplete)));
}

void LadybugView::release() {
    giveBack(clip_);
    giveBack(stand_);
    if (bug_) bug_->removeFromParent();
    TouchableGameComponentView::release();
}

}  // namespace view::games
