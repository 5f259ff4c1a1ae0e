/*
 * Implements triggers that differ in what changes their value: a setter or a followed trigger, a
 * count of holds, or a single release. Values change before signals go out, so listeners that ask
 * the trigger see the new state.
 */
#include "utils/trigger/trigger.h"

#include "platform/core/error.h"
#include "utils/workflow/hold.h"

namespace utils {

void Trigger::setTriggerValue(bool value) {
    if (value_ == value) return;
    value_ = value;
    signal_.dispatch(*this);
    notify("triggerValue", value_);
}

void Trigger::bind(const Ref<ITrigger>& other) {
    if (followed_) {
        followed_->triggerSignal().remove(following_);
        followed_ = nullptr;
    }
    // The last value taken over remains after unbinding.
    if (!other) return;
    setTriggerValue(other->triggerValue());
    followed_ = other;
    following_ = other->triggerSignal().add(
        this, [this](ITrigger& followed) { setTriggerValue(followed.triggerValue()); });
}

const PropertyTable* Trigger::properties() const {
    static const PropertyTable table =
        PropertyTable().add<&Trigger::triggerValue, &Trigger::setTriggerValue>("triggerValue");
    return &table;
}

Ref<ISuspended> SuspendedTrigger::suspend(Object*) {
    const auto handle = make<SuspendedWithCallback>([self = Weak<SuspendedTrigger>(this)] {
        // Only the step from 1 to 0 holds signals here, as only 0 to 1 does below. The weak
        // reference lets a handle outlive its trigger.
        if (self && --self->holds_ == 0) self->signal_.dispatch(*self);
    });
    return holdBy(handle, [&] {
        if (++holds_ == 1) signal_.dispatch(*this);
    });
}

void ClosableTriggerSignal::closeWith(ITrigger& trigger) {
    // Set before the walk, so listeners that join during it are refused.
    closed_ = true;
    FirstError error;
    Walk walk(*this);
    while (core::Listener* listener = walk.next()) error.guard([&] { call(*listener, trigger); });
    removeAll();
    error.rethrow();
}

Slot ClosableTriggerSignal::join(core::Listener* listener, Object* owner) {
    if (!closed_) return TriggerSignal::join(listener, owner);
    const core::ListenerRef dropped(listener);
    return {};
}

std::string StaticTrigger::toString() const {
    return value_ ? "StaticTrigger(true)" : "StaticTrigger(false)";
}

void ReleasebleTrigger::release() {
    if (released_) return;
    // Set before signalling, so a listener that releases again changes nothing.
    released_ = true;
    value_ = !value_;
    signal_.closeWith(*this);
}

}  // namespace utils
