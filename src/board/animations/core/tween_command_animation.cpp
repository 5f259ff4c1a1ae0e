/*
 * Plays one pooled tween on a clock. reset() fetches a tween or aims the one at hand, animate()
 * says what changes, and execute() joins the clock. Both the natural end and stop() give the tween
 * back through letGo().
 */
#include "board/animations/core/tween_command_animation.h"

namespace view::games {

TweenCommandAnimation::TweenCommandAnimation(Ref<DisplayObject> target, double seconds,
                                             Easing curve, Ref<Clock> clock, Ref<ITweenPool> pool,
                                             int repeatCount, bool reverse)
    : clock_(std::move(clock)), pool_(std::move(pool)) {
    reset(std::move(target), seconds, std::move(curve), repeatCount, reverse);
}

void TweenCommandAnimation::reset(Ref<DisplayObject> target, double seconds, Easing curve,
                                  int repeatCount, bool reverse) {
    target_ = std::move(target);
    if (tween_) {
        tween_->reset(target_.get(), seconds, std::move(curve));
    } else {
        tween_ = pool_->getTween(target_.get(), seconds, std::move(curve));
    }
    tween_->setRepeatCount(repeatCount).setReverse(reverse);
}

TweenCommandAnimation& TweenCommandAnimation::animate(Tween::Property property, double end) {
    tween_->animate(property, end);
    return *this;
}

TweenCommandAnimation& TweenCommandAnimation::before(std::function<void()> action) {
    before_ = std::move(action);
    return *this;
}

void TweenCommandAnimation::execute() {
    if (before_) before_();
    clock_->add(this);
}

void TweenCommandAnimation::advanceTime(double seconds) {
    const Ref<TweenCommandAnimation> self = this;  // the clock may be the last to hold it
    // A destroyed target, or a start without a tween, ends the animation at this tick, so whoever
    // waits is still told.
    if (tween_ && !target_->destroyed()) {
        tween_->advanceTime(seconds);
        // The step may have led to stop(), which has already given the tween back; then nothing is
        // reported.
        if (!tween_ || !tween_->complete()) return;
    }
    // Comes before the report, so that a callback which resets and restarts this animation doesn't
    // have its new run taken off the clock.
    letGo();
    onTweenComplete();
}

void TweenCommandAnimation::stop() {
    letGo();
    CommandAnimation::stop();
}

void TweenCommandAnimation::letGo() {
    clock_->remove(this);
    if (tween_) pool_->releaseTween(std::exchange(tween_, nullptr));
}

}  // namespace view::games
