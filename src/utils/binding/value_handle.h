#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <utility>

#include "utils/binding/value_function.h"
#include "utils/trigger/on_triggered.h"

namespace utils {

/// One property of one object, which it keeps alive: an object that holds a watcher of itself would
/// never end.
class WatchedProperty {
public:
    WatchedProperty(Ref<INotifyPropertyChanged> target, std::string name)
        : target_(std::move(target)), name_(std::move(name)) {}

    Value value() const { return target_ ? target_->getProperty(name_) : Value(); }
    /// The value to begin with. A name that the target doesn't have is an error: nobody would ever
    /// tell of a change.
    Value firstValue() const;

    /// Calls `handler` with each new value, until `owner` ends or the property is released.
    template <class Handler>
    void follow(Object* owner, Handler handler) {
        slot_ = target_->propertyChangedSignal().add(
            owner,
            [this, handler](INotifyPropertyChanged&, std::string_view name, const Value& value) {
                if (name == name_) handler(value);
            });
    }
    void release();

private:
    Ref<INotifyPropertyChanged> target_;
    std::string name_;
    Slot slot_;
};

/// Tells a function the value of a property, at once and with every change, for as long as somebody
/// holds the handle:
///
///     hold(make<ValueHandle>(purse_, "coins", [this](int coins) { show(coins); }));
class ValueHandle final : public ISuspended {
public:
    template <class Handler>
    ValueHandle(Ref<INotifyPropertyChanged> target, std::string property, Handler handler)
        : property_(std::move(target), std::move(property)),
          handler_(functionOfValue(std::move(handler))) {}
    void init() override;

    void release() override;
    /// Puts what the property drives to rest: tells the function `value`, unless the property has
    /// it anyway, and releases.
    void setValueAndRelease(const Value& value);

    /// The value of the last change that was told; undefined before the first.
    const Value& currenValue() const { return currentValue_; }

    /// Changes that come while it is disabled are missed for good.
    bool enabled() const { return enabled_; }
    void setEnabled(bool enabled) { enabled_ = enabled; }

private:
    WatchedProperty property_;
    std::function<void(const Value&)> handler_;
    Value currentValue_;
    bool enabled_ = true;
};

/// True while a property passes a filter.
class ValueTrigger final : public ITrigger, public ISuspended {
public:
    template <class Filter>
    ValueTrigger(Ref<INotifyPropertyChanged> target, std::string property, Filter filter)
        : property_(std::move(target), std::move(property)),
          filter_(functionOfValue<bool>(std::move(filter))) {}
    void init() override;

    bool triggerValue() const override { return value_; }
    TriggerSignal& triggerSignal() override { return signal_; }

    /// Lets go of the property when the last listener leaves.
    Ref<ValueTrigger> weaky();
    void release() override { property_.release(); }

private:
    WatchedProperty property_;
    std::function<bool(const Value&)> filter_;
    bool value_ = false;
    WeakySignal<ITrigger&> signal_;
};

/// A `ValueTrigger` built inline for one consumer.
template <class Filter>
Ref<ITrigger> valuePasses(Ref<INotifyPropertyChanged> target, std::string property, Filter filter) {
    return make<ValueTrigger>(std::move(target), std::move(property), std::move(filter))->weaky();
}

/// Calls `handler` once, as soon as a property passes `filter` (at once if it does already), unless
/// `owner` ends before.
using OnValueHandled = OnTriggered;
template <class Filter>
Ref<OnValueHandled> onValueHandled(Object* owner, Ref<INotifyPropertyChanged> target,
                                   std::string property, Filter filter,
                                   std::function<void()> handler) {
    return onTriggered(owner,
                       valuePasses(std::move(target), std::move(property), std::move(filter)),
                       std::move(handler));
}

/// A number property of which a part is held back: coins that still fly to the purse don't count
/// yet.
class SuspendedNumberValue final : public ObservableObject, public ISuspended {
public:
    SuspendedNumberValue(Ref<INotifyPropertyChanged> target, std::string property)
        : property_(std::move(target), std::move(property)) {}
    void init() override;

    double value() const { return property_.value().toNumber() - suspendedValue_; }
    double suspendedValue() const { return suspendedValue_; }
    void setSuspendedValue(double value);

    void release() override { property_.release(); }

    const PropertyTable* properties() const override;

private:
    WatchedProperty property_;
    double suspendedValue_ = 0;
};

/// Holds something for whatever object a property names at the moment, also for none.
class ValueSuspender final : public ISuspended {
public:
    ValueSuspender(Ref<INotifyPropertyChanged> target, std::string property,
                   Ref<ISuspendable> suspendable)
        : target_(std::move(target)),
          property_(std::move(property)),
          suspendable_(std::move(suspendable)) {}
    void init() override;

    void release() override;

protected:
    void onDestroy() override { letGo(); }

private:
    void letGo();

    Ref<INotifyPropertyChanged> target_;
    std::string property_;
    Ref<ISuspendable> suspendable_;
    Ref<ISuspended> handle_ = NoSuspended::INSTANCE;
    Ref<ValueHandle> follower_;
};

}  // namespace utils
