/*
 * Runs a list of child commands and completes when all of them have reported. execute() joins the
 * clock and lets the subclass begin; each report comes in through onCompleted(), which finishes
 * the whole or passes the news to childCompleted(). A child may end inside its own start(), so the
 * counters move on before it is started.
 */
#include "board/animations/core/composite_animations.h"

#include <algorithm>

#include "platform/core/error.h"

namespace view::games {

std::vector<Ref<ICommand>> CompositeAnimation::animations() const {
    std::vector<Ref<ICommand>> animations;
    for (const Child& each : children_) animations.push_back(each.animation);
    return animations;
}

void CompositeAnimation::execute() {
    clock_->add(this);
    if (children_.empty()) {
        finish();
    } else {
        begin();
    }
}

void CompositeAnimation::startChild(size_t index) {
    // Held weakly: a child that outlives the group reports to nobody.
    const auto done = [self = Weak(this), index](ICommand&) {
        if (self) self->onCompleted(index);
    };
    if (!uncaught::guard([&] { children_[index].animation->start(done); })) onCompleted(index);
}

void CompositeAnimation::onCompleted(size_t index) {
    // A second report from the same child would otherwise be counted for another one and end the
    // group too early.
    if (!executing() || std::exchange(children_[index].completed, true)) return;
    if (++completed_ == children_.size()) {
        finish();
    } else {
        childCompleted(index);
    }
}

void CompositeAnimation::finish() {
    // The clock may hold the last reference, and the signal and the callback still need the
    // object.
    const Ref<CompositeAnimation> self = this;
    clock_->remove(this);
    executing_ = false;
    completeSignal.dispatch();
    complete();
}

void CompositeAnimation::stop() {
    CommandAnimation::stop();
    for (size_t i = 0; i < children_.size(); ++i) children_[i].animation->stop();
    clock_->remove(this);
}

// ---- Parallel.

void ParallelAnimation::addAnimation(Ref<ICommand> animation, double delay) {
    if (!animation) return;
    // Equal delays keep their order of arrival: 0, 0.5 and 0 give the order 0, 2, 1. `children_`
    // itself isn't sorted, because the callbacks refer to its indices.
    const auto place = std::ranges::upper_bound(
        order_, delay, {}, [this](size_t index) { return children_[index].delay; });
    order_.insert(place, children_.size());
    children_.push_back({std::move(animation), delay});
}

void ParallelAnimation::begin() {
    while (executing() && started_ < order_.size() && children_[order_[started_]].delay == 0) {
        startChild(order_[started_++]);
    }
}

void ParallelAnimation::advanceTime(double seconds) {
    time_ += seconds;
    // One long tick starts everything that has come due, the shortest delay first.
    while (executing() && started_ < order_.size() &&
           children_[order_[started_]].delay <= time_ + SAME_MOMENT) {
        startChild(order_[started_++]);
    }
}

// ---- Serial.

void SerialAnimation::addNextAnimation(Ref<ICommand> animation, double delay,
                                       bool delayAfterCompletePrevious) {
    if (animation) children_.push_back({std::move(animation), delay, delayAfterCompletePrevious});
}

void SerialAnimation::begin() {
    wait(children_.front().delay);
}

/// Time that a tick has beyond the delay is dropped: what follows counts from that tick.
void SerialAnimation::wait(double seconds) {
    if (seconds == 0) {
        startNext();
    } else {
        waiting_ = true;
        left_ = seconds;
    }
}

void SerialAnimation::startNext() {
    waiting_ = false;
    const size_t index = next_++;
    startChild(index);
    // The child may have ended at once, and those behind it have begun.
    if (executing() && next_ == index + 1 && next_ < children_.size() &&
        !children_[next_].afterPrevious) {
        wait(children_[next_].delay);
    }
}

void SerialAnimation::childCompleted(size_t index) {
    // Only the child started last may bring on the next. When two overlap, the earlier one can end
    // late, and its report must not start the follower.
    if (index + 1 == next_ && next_ < children_.size() && children_[next_].afterPrevious) {
        wait(children_[next_].delay);
    }
}

void SerialAnimation::advanceTime(double seconds) {
    if (!waiting_) return;
    left_ -= seconds;
    if (left_ <= SAME_MOMENT) startNext();
}

}  // namespace view::games
