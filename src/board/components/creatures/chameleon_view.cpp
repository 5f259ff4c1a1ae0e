/*
 * Shows an idle clip in the current colour and plays changes of colour one after another.
 * changeColor() only queues a change; showNextChange() fades from the running clip to the tongue
 * clip, and at the end of the fade takes the next change or goes back to idling. The front of
 * waiting_ stays in the queue until its fade is over, which tells changeColor() that one is under
 * way.
 */
#include "board/components/creatures/chameleon_view.h"

#include "board/animations/animation_factory.h"
#include "board/animations/animation_queue.h"

namespace view::games {

void ChameleonView::createImage(bool centred) {
    if (!animationFactory()) return TouchableGameComponentView::createImage(centred);
    container_ = addCentredContainer();
    stone_ = resources().getComponentImage("chameleon_stone");
    putInto(*container_, stone_);
    lookAbout(component().params().itemType);
}

DisplayObject* ChameleonView::coloredDisplayObject() const {
    return clip_.get();
}

void ChameleonView::lookAbout(GameItemType colour) {
    giveBack(clip_);
    play(colour, "_idle_", true, 3);
}

void ChameleonView::play(GameItemType colour, const std::string& film, bool loop, double fps) {
    clip_ = animationFactory()->getAnimation(
        "game_m3anim_chameleon_" + std::string(nameOf(colour)) + film, loop, fps, true);
    putInto(*container_, clip_);
    clip_->start();
}

std::vector<Ref<Object>> ChameleonView::changeColor(GameItemType colour, Callback onComplete) {
    const Ref<ISuspended> move = animationFactory()->animationQueue().suspendAnimationRelease(this);
    waiting_.push_back(
        {colour, make<SuspendedCollection>(getAnimationsSuspendedTrigger()->suspend(this), move)});
    // A size of 1 means that nothing was being shown. Otherwise the end of the running change
    // takes this one up.
    if (waiting_.size() == 1) showNextChange();
    if (onComplete) onComplete();
    return {};
}

void ChameleonView::showNextChange() {
    fadingClip_ = std::exchange(clip_, nullptr);
    fadingClip_->pause();
    play(waiting_.front().colour, "_tongue", false, 8);
    crossFade(*fadingClip_, *clip_, [this] {
        giveBack(fadingClip_);
        // Moved out because pop_front() destroys the entry, while its holds must outlast the steps
        // below. They are released last, so whoever waits for them finds clip_ already replaced.
        const Change shown = std::move(waiting_.front());
        waiting_.pop_front();
        if (waiting_.empty()) {
            lookAbout(shown.colour);
        } else {
            showNextChange();
        }
        shown.holds->release();
    });
}

void ChameleonView::onDestroyAnimationAdded() {
    animationFactory()->getDestroyAnimation(stone_, 0.3)->start();
}

void ChameleonView::release() {
    giveBack(clip_);
    giveBack(fadingClip_);
    giveBack(stone_);
    TransformingByGameItemComponentView::release();
}

}  // namespace view::games
