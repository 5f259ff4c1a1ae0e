/*
 * Keeps a signal's listener list in order while listeners come and go, even in the middle of a
 * dispatch. Leaving has two steps: `remove` or `removeAll` clears the listener's `signal_`, which
 * silences it at once, and `sweep` later drops it from the list.
 */
#include "platform/core/signal.h"

#include <algorithm>

namespace core {

void Listener::ownerEnded() {
    // Goes through the virtual `remove`, so overriding signals notice; the temporary slot keeps
    // the listener alive meanwhile.
    if (signal_) Slot(this).remove();
}

}  // namespace core

void Slot::remove() {
    if (connected()) listener_.get()->signal_->remove(*this);
}

void Slot::enable(bool enabled) {
    if (listener_.get()) listener_.get()->enabled_ = enabled;
}

bool Slot::connected() const {
    return listener_.get() && listener_.get()->signal_;
}

SignalBase::~SignalBase() {
    for (const core::ListenerRef& each : listeners_) {
        // Slots may outlive the signal; this makes them report that they aren't connected.
        each.get()->signal_ = nullptr;
        each.get()->untie();
    }
}

Slot SignalBase::join(core::Listener* listener, Object* owner) {
    const Slot slot(listener);
    listeners_.emplace_back(listener);
    ++count_;
    listener->tieTo(owner);
    return slot;
}

void SignalBase::remove(const Slot& slot) {
    core::Listener* listener = slot.listener_.get();
    // A second removal or another signal's slot stops here, so `count_` drops once per listener.
    if (!listener || listener->signal_ != this) return;
    listener->signal_ = nullptr;
    listener->untie();
    --count_;
    left_ = true;
    // A running walk goes by index, so the list mustn't shift; the last walk sweeps instead.
    if (walks_ == 0) sweep();
}

void SignalBase::removeAll() {
    for (const core::ListenerRef& each : listeners_) {
        if (each.get()->signal_) {
            each.get()->signal_ = nullptr;
            each.get()->untie();
            left_ = true;
        }
    }
    count_ = 0;
    if (walks_ == 0 && left_) sweep();
}

void SignalBase::sweep() {
    left_ = false;
    // What the functions captured may end objects that touch this very signal: first the list is
    // put in order, then the functions go.
    const auto gone = std::stable_partition(
        listeners_.begin(), listeners_.end(),
        [](const core::ListenerRef& each) { return each.get()->signal_ != nullptr; });
    std::vector<core::ListenerRef> leaving(std::make_move_iterator(gone),
                                           std::make_move_iterator(listeners_.end()));
    listeners_.erase(gone, listeners_.end());
    Turn turn;
    for (const core::ListenerRef& each : leaving) each.get()->clear();
}
