/*
 * Turns one finger's touches into a tap or a long press. A touch that begins starts a rest and
 * puts this on the clock, whose ticks fill the ring and report the long press. Lifting the finger
 * earlier reports a tap; straying or a cancelled touch reports nothing.
 */
#include "screens/utils/display/long_touch_handle.h"

#include <algorithm>

namespace utils {
namespace {

/// Seconds before the ring shows, and until it is full.
constexpr double BEFORE_RING = 0.1;
// Counted after the wait for the ring, so a long press takes 0.4 seconds in all.
constexpr double TO_FILL = 0.3;
/// How far a resting finger strays.
constexpr double STILL = 30;

}  // namespace

void LongTouchHandle::init() {
    ring_->setTouchable(false);
    ring_->alignPivot(0.5, 1.4);
    touches_ = target_->on<TouchEvent>(this, [this](TouchEvent& event) {
        if (const Touch* touch = event.touch(target_.get())) touched(*touch);
    });
}

void LongTouchHandle::onDestroy() {
    end();
    touches_.remove();
}

void LongTouchHandle::setEnabled(bool enabled) {
    enabled_ = enabled;
    if (!enabled) end();
}

void LongTouchHandle::touched(const Touch& touch) {
    if (enabled_ && touch.phase == Touch::Phase::Began) return begin(touch);
    if (!resting_) return;
    if ((touch.position - finger_).length() > STILL || touch.cancelled) return end();
    if (touch.phase != Touch::Phase::Ended) return;
    // The rest is over before the handler runs, so one that disables or destroys this finds
    // nothing left to end.
    end();
    onTouch_();
}

void LongTouchHandle::begin(const Touch& touch) {
    resting_ = true;
    seconds_ = 0;
    finger_ = touch.position;
    // A resting finger can't tell that the object moves beneath it, so the object's own place is
    // kept too.
    place_ = target_->localToGlobal({});
    clock_->add(this);
}

void LongTouchHandle::end() {
    // Every way out comes through here, and a second call does nothing.
    if (!std::exchange(resting_, false)) return;
    ring_->removeFromParent();
    clock_->remove(this);
}

void LongTouchHandle::advanceTime(double seconds) {
    const Ref self(this);  // the clock lets go of it
    if (!target_ || (target_->localToGlobal({}) - place_).length() > STILL) return end();
    seconds_ += seconds;
    if (seconds_ < BEFORE_RING) return;
    Container* const parent = target_->parent();
    if (!ring_->parent()) {
        ring_->setPosition(parent->globalToLocal(finger_));
        parent->addChild(ring_);
    }
    // After 0.28 seconds the share is 0.6, which is frame 7 of 12.
    const double share = std::min(1.0, (seconds_ - BEFORE_RING) / TO_FILL);
    ring_->setCurrentFrame(static_cast<int>(share * ring_->numFrames()));
    if (share < 1) return;
    end();
    onLongTouch_();
}

}  // namespace utils
