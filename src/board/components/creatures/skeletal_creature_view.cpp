/*
 * Lets a skeleton creature stir by the clock: startIdling joins the clock, advanceTime adds up
 * seconds and calls playIdle once the period is over and no stir is running, and the calls waiting
 * in afterIdle go out when that stir ends.
 */
#include "board/components/creatures/skeletal_creature_view.h"

#include "board/animations/animation_factory.h"

namespace view::games {

void SkeletalCreatureView::playIdle(Callback onComplete) {
    playOnce(idleAnimation(), [this, onComplete] {
        idlePlaying_ = false;
        if (onComplete) onComplete();
        idleEnded_.dispatch();
    });
    idlePlaying_ = true;
}

void SkeletalCreatureView::startIdling(double seconds) {
    // Drawn once per start, not per stir: startIdling(5) gives a period between 5 and 7.5 seconds.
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
    if (sinceIdle_ < idlePeriod_ || idlePlaying_) return;
    sinceIdle_ = 0;
    playIdle();
}

void SkeletalCreatureView::release() {
    const Ref<SkeletalCreatureView> self = this;
    if (displayAnimation()) stopIdling();
    SkeletalComponentView::release();
}

}  // namespace view::games
