/*
 * Calls the handler when a touch on the target ends, unless the system or cancelClick called it
 * off.
 */
#include "platform/display/touch_handle.h"

#include "platform/display/display_object.h"

void TouchHandle::init() {
    slot_ = target_->on<TouchEvent>(this, [this](TouchEvent& event) { take(event); });
}

void TouchHandle::take(const TouchEvent& event) {
    const Touch* touch = enabled_ ? event.touch(target_.get()) : nullptr;
    if (!touch) return;
    // A cancellation holds for one touch only; without this, a single drag would silence all later
    // taps.
    if (touch->phase == Touch::Phase::Began) cancelled_ = false;
    if (touch->phase == Touch::Phase::Ended && !cancelled_ && !touch->cancelled) handler_();
}
