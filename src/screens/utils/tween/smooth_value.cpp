/*
 * Moves a share between 0 and 1 by each tick's part of the full duration, after any ticks to skip,
 * and derives the state from it.
 */
#include "screens/utils/tween/smooth_value.h"

#include <algorithm>

namespace utils {

SmoothValue::SmoothValue(bool active, double seconds, double min, double max)
    : seconds_(seconds), min_(min), max_(max) {
    jumpTo(active);
}

void SmoothValue::setActive(bool active) {
    if (active == active_) return;
    active_ = active;
    if (state_ == SmoothValueState::TRANSITION) ticksToSkip_ = skipped_;
}

void SmoothValue::jumpTo(bool active) {
    active_ = active;
    share_ = active ? 1 : 0;
    state_ = active ? SmoothValueState::ACTIVE : SmoothValueState::NOT_ACTIVE;
}

bool SmoothValue::advanceTime(double seconds) {
    if (ticksToSkip_ > 0) {
        --ticksToSkip_;
        return true;
    }
    const double end = active_ ? 1 : 0;
    // An exact comparison is enough, because the clamping below lands on exactly 0 or 1. With 0.3
    // seconds, a tick of 0.1 adds a third.
    if (share_ == end) return false;
    const double step = seconds / seconds_;
    share_ = active_ ? std::min(share_ + step, 1.0) : std::max(share_ - step, 0.0);
    if (share_ != end) {
        state_ = SmoothValueState::TRANSITION;
    } else {
        state_ = active_ ? SmoothValueState::ACTIVE : SmoothValueState::NOT_ACTIVE;
    }
    return true;
}

}  // namespace utils
