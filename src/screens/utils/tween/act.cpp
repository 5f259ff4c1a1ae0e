/*
 * Moves a group of numbers along by clock ticks, hands them to the listeners and leaves the clock
 * at the end.
 */
#include "screens/utils/tween/act.h"

namespace utils {

Act* Act::onComplete(Object* owner, std::function<void()> complete) {
    if (clock_) {
        completed_.add(owner, std::move(complete));
    } else {
        complete();
    }
    return this;
}

void Act::advanceTime(double seconds) {
    passed_ += seconds;
    const bool over = passed_ > seconds_ - SAME_MOMENT;
    const double ratio = over ? 1 : passed_ / seconds_;
    for (size_t i = 0; i < animations_.size(); ++i) values_[i] = animations_[i]->getRatio(ratio);
    applied_.dispatch(values_);
    if (!over) return;
    // With clock_ emptied first, an onComplete() made from a completion listener runs at once.
    const Ref<Clock> clock = std::exchange(clock_, nullptr);
    clock->remove(this);
    applied_.removeAll();
    completed_.dispatch();
    completed_.removeAll();
}

}  // namespace utils
