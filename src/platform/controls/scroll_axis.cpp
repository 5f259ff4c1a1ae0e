#include "platform/controls/scroll_axis.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/display/easing.h"

namespace {

/// Units a second. Slower than this nobody sees it move.
constexpr double SLOWEST = 30;
/// How eagerly the content comes back from beyond its ends.
constexpr double PULL = 12;
/// How much the last step counts for the speed of a finger, which trembles.
constexpr double NEWEST = 0.5;

}  // namespace

void ScrollAxis::setMaximum(double maximum) {
    maximum_ = std::max(maximum, 0.0);
    to_ = std::clamp(to_, 0.0, maximum_);
    if (state_ == State::Rest) position_ = nearestEnd();
}

void ScrollAxis::setDeceleration(double share) {
    slowing_ = -1000 * std::log(std::clamp(share, 1e-9, 1 - 1e-9));
}

double ScrollAxis::nearestEnd() const {
    return std::clamp(position_, 0.0, maximum_);
}

bool ScrollAxis::gliding() const {
    return state_ == State::Gliding && std::abs(speed_) > 10 * SLOWEST;
}

double ScrollAxis::destination() const {
    if (state_ == State::Travelling) return to_;
    if (state_ == State::Rest) return position_;
    return std::clamp(position_ + speed_ / slowing_, 0.0, maximum_);
}

void ScrollAxis::stop() {
    state_ = State::Rest;
    speed_ = 0;
    position_ = nearestEnd();
}

void ScrollAxis::moveTo(double position, double seconds) {
    from_ = position_;
    to_ = std::clamp(position, 0.0, maximum_);
    time_ = 0;
    duration_ = seconds;
    speed_ = 0;
    state_ = State::Travelling;
    if (seconds <= 0) advance(0);
}

void ScrollAxis::push(double distance) {
    if (state_ != State::Pushed) speed_ = pushed_ = 0;
    state_ = State::Pushed;
    pushed_ += distance;
    const bool outwards = distance * (position_ - nearestEnd()) > 0;
    position_ += outwards ? distance / 2 : distance;
    if (!elastic_) position_ = nearestEnd();
}

void ScrollAxis::letGo() {
    if (state_ != State::Pushed) return;
    state_ = position_ == nearestEnd() ? State::Gliding : State::SwingingBack;
}

void ScrollAxis::advance(double seconds) {
    switch (state_) {
        case State::Rest:
            return;
        case State::Pushed:
            if (seconds > 0) speed_ += NEWEST * (std::exchange(pushed_, 0) / seconds - speed_);
            return;
        case State::Gliding: {
            const double left = std::exp(-slowing_ * seconds);
            position_ += speed_ / slowing_ * (1 - left);
            speed_ *= left;
            if (position_ != nearestEnd()) {
                if (!elastic_) return stop();
                state_ = State::SwingingBack;
            } else if (std::abs(speed_) < SLOWEST) {
                stop();
            }
            return;
        }
        case State::SwingingBack:
            return swingBack(seconds);
        case State::Travelling:
            time_ += seconds;
            position_ = to_;
            if (time_ < duration_) {
                position_ = from_ + (to_ - from_) * easing::easeOut(time_ / duration_);
            } else {
                stop();
            }
            return;
    }
}

/// A spring that brings the content back to its end without going past it.
void ScrollAxis::swingBack(double seconds) {
    const double end = nearestEnd();
    const double distance = position_ - end;
    const double push = speed_ + PULL * distance;
    const double left = std::exp(-PULL * seconds);
    const double now = (distance + push * seconds) * left;
    speed_ = push * left - PULL * now;
    position_ = end + now;
    if (std::abs(now) < 0.5 && std::abs(speed_) < SLOWEST) stop();
}
