/*
 * Tells subscribers when a value begins and ends to be current, either a value set by the owner or
 * null while a trigger is true. Both sources remember their state, so whoever registers late is
 * subscribed at once, and whoever leaves early is unsubscribed.
 */
#include "utils/subscribe/subscribe_value.h"

#include <algorithm>

namespace utils {
namespace {

constexpr Subscribers::Call subscribe = &ISubscriptional::subscribe;
constexpr Subscribers::Call unsubscribe = &ISubscriptional::unsubscribe;

}  // namespace

bool Subscribers::add(ISubscriptional* subscriber) {
    // Subscribers may end without unregistering; their empty places are cleared here.
    std::erase_if(list_, [](const auto& each) { return !each; });
    const auto found = std::ranges::find(list_, subscriber, &Weak<ISubscriptional>::get);
    if (found != list_.end()) return false;
    list_.emplace_back(subscriber);
    return true;
}

bool Subscribers::remove(const ISubscriptional* subscriber) {
    return std::erase_if(list_, [&](const auto& each) { return each.get() == subscriber; }) > 0;
}

void Subscribers::tell(Call call, const Value& value) {
    // A copy, as a subscriber may register or unregister others during its call.
    for (const Weak<ISubscriptional>& each : std::vector(list_)) {
        if (each) (each.get()->*call)(value);
    }
}

void SubscribeValue::setValue(const Value& value) {
    if (value.looseEquals(value_)) return;
    // Copied before anybody is told, in case the caller's value changes or ends during those
    // calls.
    const Value added = value;
    // The old value is still the current one while subscribers let go of it.
    if (!value_.isNone()) subscribers_.tell(unsubscribe, Value(value_));
    value_ = added;
    if (!value_.isNone()) subscribers_.tell(subscribe, added);
}

void SubscribeValue::register_(ISubscriptional* subscriber) {
    // Registering again changes nothing, so nobody is subscribed twice.
    if (subscribers_.add(subscriber) && !value_.isNone()) subscriber->subscribe(Value(value_));
}

void SubscribeValue::unregister(ISubscriptional* subscriber) {
    if (subscribers_.remove(subscriber) && !value_.isNone()) subscriber->unsubscribe(Value(value_));
}

void SubscribeOnTrigger::init() {
    slot_ = trigger_->triggerSignal().add(
        this, [this](ITrigger& trigger) { setSubscribed(trigger.triggerValue()); });
    subscribed_ = trigger_->triggerValue();
}

void SubscribeOnTrigger::setSubscribed(bool subscribed) {
    if (subscribed == subscribed_) return;
    subscribed_ = subscribed;
    subscribers_.tell(subscribed ? subscribe : unsubscribe, nullptr);
}

void SubscribeOnTrigger::register_(ISubscriptional* subscriber) {
    if (subscribed_) subscriber->subscribe(nullptr);
    subscribers_.add(subscriber);
}

void SubscribeOnTrigger::unregister(ISubscriptional* subscriber) {
    if (subscribed_) subscriber->unsubscribe(nullptr);
    subscribers_.remove(subscriber);
}

void SubscribeOnTrigger::release() {
    // Emptied first: a second release returns at once. The local reference keeps the trigger until
    // the slot is removed.
    const auto trigger = std::exchange(trigger_, nullptr);
    if (!trigger) return;
    setSubscribed(false);
    trigger->triggerSignal().remove(slot_);
}

}  // namespace utils
