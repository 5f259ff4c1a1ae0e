/*
 * Waits for a trigger by a listener or a zero timer, and runs the handler through fire, which ends
 * in release. Owner end, destruction and callers reach the same release, so it must bear being
 * called repeatedly.
 */
#include "utils/trigger/on_triggered.h"

#include <utility>

#include "platform/core/time.h"

namespace utils {

void OnTriggered::init() {
    tieTo(owner_);
    if (!trigger_) return;  // its owner has ended already
    const bool triggered = trigger_->triggerValue();
    if (triggered && !deferred_) {
        fire();
        return;
    }
    // Needed only while waiting; a handler that ran at once has no use for it.
    self_ = this;
    if (triggered) {
        Timers::once(this, 0, [this] { fire(); });
    } else {
        slot_ = trigger_->triggerSignal().add(this, [this](ITrigger& trigger) {
            if (trigger.triggerValue()) fire();
        });
    }
}

void OnTriggered::fire() {
    // Taken out before the call, so a trigger that fires again meanwhile finds nothing to run.
    auto handler = std::exchange(handler_, nullptr);
    if (!handler) return;
    const Turn turn;
    try {
        handler();
    } catch (...) {
        // Not restored if the handler released this object before it threw.
        if (trigger_) handler_ = std::move(handler);  // it waits for the next time
        throw;
    }
    release();
}

void OnTriggered::release() {
    // Clearing the trigger first makes a second or nested call return.
    const auto trigger = std::exchange(trigger_, nullptr);
    if (!trigger) return;
    const Turn turn;
    // An empty slot is removed, too: a trigger made by `weaky()` lets go of its sources with that.
    trigger->triggerSignal().remove(slot_);
    handler_ = nullptr;
    untie();
    // Comes last, as this may be the last reference.
    self_ = nullptr;
}

Ref<OnTriggered> OnTriggered::weaky() {
    // Taken before self_ is cleared, so the object survives until the caller holds it.
    const Ref<OnTriggered> self(this);
    self_ = nullptr;
    return self;
}

Ref<OnTriggered> onTriggered(Object* owner, Ref<ITrigger> trigger, std::function<void()> handler,
                             bool deferred) {
    return make<OnTriggered>(owner, std::move(trigger), std::move(handler), deferred);
}

Ref<OnTriggered> unsuspendOnTriggered(Ref<ITrigger> trigger, Ref<ISuspended> handle,
                                      bool deferred) {
    return onTriggered(
        nullptr, std::move(trigger), [handle] { handle->release(); }, deferred);
}

Ref<OnTriggered> suspendWhileTriggered(const Ref<ITrigger>& trigger, Ref<ISuspended> handle,
                                       bool deferred) {
    return unsuspendOnTriggered(notTrue(trigger), std::move(handle), deferred);
}

}  // namespace utils
