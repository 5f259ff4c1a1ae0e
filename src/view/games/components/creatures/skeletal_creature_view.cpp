/*
 * Runs a creature drawn by a skeleton borrowed from the animation factory; without a factory it
 * falls back on a still picture. startIdling() puts the view on the clock, advanceTime() counts
 * towards the next stir, and playIdle() plays it. The skeleton goes back in release(), and an
 * empty skeleton_ tells late callbacks to do nothing.
 */
#include "view/games/components/creatures/skeletal_creature_view.h"

#include "model/displayAnimation/display_animation.h"
#include "view/games/animations/animation_factory.h"

namespace view::games {

SkeletalCreatureView::~SkeletalCreatureView() = default;

void SkeletalCreatureView::createImage(bool centred) {
    if (!animationFactory()) return TouchableGameComponentView::createImage(centred);
    skeleton_ = animationFactory()->getDisplayAnimation(std::string(component().name()));
    DisplayObject* figure = skeleton_->displayObject();
    figure->setTouchable(false);
    figure->setPosition(cellCentre());
    addChild(figure);
    skeleton_->play();
}

DisplayObject* SkeletalCreatureView::displayObject() const {
    return skeleton_ ? skeleton_->displayObject() : image();
}

void SkeletalCreatureView::playOnce(const std::string& animation, Callback onComplete) {
    // Its skeleton may serve another creature by the time that the animation is cut off.
    skeleton_->playAnimation(animation, false)->onComplete(this, [this, onComplete] {
        if (skeleton_ && onComplete) onComplete();
    });
}

void SkeletalCreatureView::playLoop(const std::string& animation) {
    skeleton_->playAnimation(animation, true);
}

void SkeletalCreatureView::playIdle(Callback onComplete) {
    playOnce(idleAnimation(), [this, onComplete] {
        idlePlaying_ = false;
        if (onComplete) onComplete();
        idleEnded_.dispatch();
    });
    // Set after playOnce(), since starting may cut off an earlier stir, whose callback clears the
    // flag.
    idlePlaying_ = true;
}

void SkeletalCreatureView::startIdling(double seconds) {
    // With 5 seconds and a draw of 0.4 the period is 5 * (1 + 0.2) = 6.
    idlePeriod_ = seconds * (1 + animationFactory()->random().next() / 2);
    clock().add(this);
}

void SkeletalCreatureView::stopIdling() {
    clock().remove(this);
}

void SkeletalCreatureView::afterIdle(Callback call) {
    if (idlePlaying_) {
        idleEnded_.addOnce(this, std::move(call));
    } else {
        call();
    }
}

void SkeletalCreatureView::advanceTime(double seconds) {
    sinceIdle_ += seconds;
    // Time goes on counting during a stir, so the period runs from start to start, and a stir
    // longer than that isn't cut off by the next.
    if (sinceIdle_ < idlePeriod_ || idlePlaying_) return;
    sinceIdle_ = 0;
    playIdle();
}

void SkeletalCreatureView::release() {
    // Keeps the view alive to the end of this method, as the base release may drop the last
    // reference to it.
    const Ref<SkeletalCreatureView> self = this;
    TouchableGameComponentView::release();
    if (!skeleton_) return;
    stopIdling();
    animationFactory()->releaseDisplayAnimation(std::string(component().name()),
                                                std::exchange(skeleton_, nullptr));
}

}  // namespace view::games
