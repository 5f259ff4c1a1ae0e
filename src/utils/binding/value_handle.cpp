/*
 * Follows one property of one object and turns its changes into a function call, a yes-or-no
 * trigger, a number with a part held back, or a suspension. All of these rest on
 * `WatchedProperty`, directly or through a `ValueHandle`, and it holds the target until it is
 * released.
 */
#include "utils/binding/value_handle.h"

#include "platform/core/error.h"

namespace utils {

Value WatchedProperty::firstValue() const {
    if (target_ && !target_->hasProperty(name_)) {
        throw Error("Property " + name_ + " of " + target_->toString() + " doesn't exist");
    }
    return value();
}

void WatchedProperty::release() {
    // An empty slot is removed, too: a target made by `weaky()` lets go of its sources with that.
    if (const auto target = std::exchange(target_, nullptr)) {
        target->propertyChangedSignal().remove(slot_);
    }
}

void ValueHandle::init() {
    handler_(property_.firstValue());
    property_.follow(this, [this](const Value& value) {
        if (!enabled_) return;
        currentValue_ = value;
        handler_(value);
    });
}

void ValueHandle::release() {
    const Turn turn;
    property_.release();
    currentValue_ = nullptr;
    forget(handler_);
}

void ValueHandle::setValueAndRelease(const Value& value) {
    if (handler_ && !property_.value().looseEquals(value)) handler_(value);
    release();
}

void ValueTrigger::init() {
    value_ = filter_(property_.firstValue());
    property_.follow(this, [this](const Value& value) {
        const bool passes = filter_(value);
        // With a filter for at least 10, going from 12 to 15 stays silent, and going from 15 to 5
        // dispatches.
        if (passes == value_) return;
        value_ = passes;
        signal_.dispatch(*this);
    });
}

Ref<ValueTrigger> ValueTrigger::weaky() {
    signal_.onClearListeners([this] { release(); });
    return this;
}

void SuspendedNumberValue::init() {
    // The announced number is computed anew and isn't the target's own: 100 with 30 held back goes
    // out as 70.
    property_.follow(this, [this](const Value&) { notify("value", value()); });
}

void SuspendedNumberValue::setSuspendedValue(double value) {
    if (value == suspendedValue_) return;
    suspendedValue_ = value;
    notify("value", this->value());
}

const PropertyTable* SuspendedNumberValue::properties() const {
    static const PropertyTable table =
        PropertyTable()
            .add<&SuspendedNumberValue::value>("value")
            .add<&SuspendedNumberValue::suspendedValue, &SuspendedNumberValue::setSuspendedValue>(
                "suspendedValue");
    return &table;
}

void ValueSuspender::init() {
    follower_ = make<ValueHandle>(target_, property_, [this](Object* owner) {
        // The suspension for the old object ends before the next one begins, so the two don't
        // overlap.
        letGo();
        handle_ = suspendable_->suspend(owner);
    });
}

void ValueSuspender::release() {
    follower_->release();
    letGo();
}

void ValueSuspender::letGo() {
    // `handle_` is made neutral before the release, so calling this again, from `release` and then
    // `onDestroy`, doesn't release the same suspension twice.
    std::exchange(handle_, NoSuspended::INSTANCE)->release();
}

}  // namespace utils
