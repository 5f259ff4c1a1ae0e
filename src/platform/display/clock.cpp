/*
 * Ticks everything on its lists, first the ordinary one and then the active one, and lets entries
 * come and go meanwhile. A removal only empties the entry; the holes are swept out when the
 * outermost `Walk` ends, so indices stay valid in nested calls. A `Motion` also knows its clock,
 * and `add` and `drop` keep that pointer in step with the list. Delayed calls are motions that
 * count down, leave the clock and then run.
 */
#include "platform/display/clock.h"

#include <algorithm>
#include <utility>

#include "platform/core/error.h"

namespace {

class DelayedCall final : public Motion, private Tie {
public:
    DelayedCall(double seconds, std::function<void()> call)
        : left_(seconds), call_(std::move(call)) {}
    /// Untied first: `call_` may hold the last `Ref` to the owner, whose end would come back to
    /// this object.
    ~DelayedCall() override { untie(); }

    void follow(Object* owner) { tieTo(owner); }

    const Object* target() const override { return owner(); }

    void advanceTime(double seconds) override {
        left_ -= seconds;
        // Ten ticks of 0.1 leave about 1e-16 of one second, not 0; without the margin the call
        // would come a tick late.
        if (left_ > SAME_MOMENT) return;
        // Leaves before calling, so the call finds the clock without it. The function is moved out
        // because the call may end the owner, and `ownerEnded` would then clear `call_` while it
        // runs.
        leave();
        const std::function<void()> call = std::exchange(call_, nullptr);
        if (call) call();
    }

private:
    void ownerEnded() override {
        call_ = nullptr;
        leave();
    }
    void leave() {
        // There is no clock once it has left, so leaving twice does no harm.
        if (clock()) clock()->remove(this);
    }

    double left_;
    std::function<void()> call_;
};

}  // namespace

// Held by whatever empties entries or runs through the lists. Walks nest, for instance when a
// ticking item removes another one, and only the last to end closes the holes.
class Clock::Walk {
public:
    explicit Walk(Clock& clock) : clock_(clock) { ++clock_.walks_; }
    ~Walk() {
        if (--clock_.walks_ > 0) return;
        std::erase_if(clock_.list_, [](const Entry& each) { return !each.item; });
        std::erase_if(clock_.activeList_, [](const Ref<IActiveAnimatable>& each) { return !each; });
    }
    Walk(const Walk&) = delete;
    Walk& operator=(const Walk&) = delete;

private:
    Turn turn_;
    Clock& clock_;
};

void Clock::add(const Ref<IAnimatable>& animatable) {
    auto* motion = dynamic_cast<Motion*>(animatable.get());
    // A motion knows its clock, which spares the search through the list that other items need.
    if (!animatable || (motion ? motion->clock_ == this : contains(animatable.get()))) return;
    if (motion) {
        // Leaves the old clock first, as a motion has only one `clock_` pointer.
        if (motion->clock_) motion->clock_->remove(motion);
        motion->clock_ = this;
    }
    list_.push_back({animatable, motion});
    // Told last, when both the pointer and the list are already right.
    if (motion) motion->clockChanged();
}

void Clock::remove(IAnimatable* animatable) {
    if (!animatable) return;
    Walk walk(*this);
    const auto found = std::find_if(list_.begin(), list_.end(),
                                    [&](const Entry& each) { return each.item == animatable; });
    if (found != list_.end()) drop(*found);
}

bool Clock::contains(const IAnimatable* animatable) const {
    // The check for null matters: without it, null would match a hole.
    return animatable && std::any_of(list_.begin(), list_.end(),
                                     [&](const Entry& each) { return each.item == animatable; });
}

void Clock::removeTweens(const Object* target) {
    if (!target) return;
    Walk walk(*this);
    // Goes by index and asks for the size each time, because `drop` calls `clockChanged`, which
    // may add entries and move the list in memory.
    for (size_t i = 0; i < list_.size(); ++i) {
        if (list_[i].motion && list_[i].motion->target() == target) drop(list_[i]);
    }
}

bool Clock::containsTweens(const Object* target) const {
    return target && std::any_of(list_.begin(), list_.end(), [&](const Entry& each) {
               return each.motion && each.motion->target() == target;
           });
}

void Clock::addActive(const Ref<IActiveAnimatable>& animatable) {
    if (!animatable) return;
    if (std::find(activeList_.begin(), activeList_.end(), animatable) != activeList_.end()) return;
    activeList_.push_back(animatable);
}

void Clock::removeActive(IActiveAnimatable* animatable) {
    if (!animatable) return;
    Walk walk(*this);
    const auto found = std::find(activeList_.begin(), activeList_.end(), animatable);
    if (found != activeList_.end()) *found = nullptr;
}

Ref<IAnimatable> Clock::delayCall(Object* owner, double seconds, std::function<void()> call) {
    const auto delayed = make<DelayedCall>(seconds, std::move(call));
    add(delayed);
    delayed->follow(owner);
    return delayed;
}

void Clock::advanceTime(double seconds) {
    Walk walk(*this);
    elapsed_ += seconds;
    // The end is fixed before the first item moves, so what is added during this tick waits for
    // the next one.
    for (size_t i = 0, end = list_.size(); i < end; ++i) {
        if (IAnimatable* item = list_[i].item.get()) {
            uncaught::guard([&] { item->advanceTime(seconds); });
        }
    }
    bool active = false;
    for (size_t i = 0, end = activeList_.size(); i < end; ++i) {
        if (IActiveAnimatable* item = activeList_[i].get()) {
            // The call stands to the left of `||`, so each item is advanced even when an earlier
            // one was still moving.
            uncaught::guard([&] { active = item->advanceTime(seconds) || active; });
        }
    }
    active_ = active;
}

void Clock::clear() {
    Walk walk(*this);
    for (size_t i = 0; i < list_.size(); ++i) drop(list_[i]);
    for (size_t i = 0; i < activeList_.size(); ++i) activeList_[i] = nullptr;
}

void Clock::drop(Entry& entry) {
    // Both fields are emptied before anybody is told, as `entry` may be gone once `clockChanged`
    // adds something. `item` keeps the motion alive until then.
    const Ref<IAnimatable> item = std::exchange(entry.item, nullptr);
    if (Motion* motion = std::exchange(entry.motion, nullptr)) {
        motion->clock_ = nullptr;
        motion->clockChanged();
    }
}
