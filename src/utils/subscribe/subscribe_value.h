#pragma once

#include <utility>
#include <vector>

#include "utils/trigger/trigger.h"

namespace utils {

/// Sets itself up for a value for as long as that is the current one: a card's mediator that shows
/// the item of the card, `valueAs<Item>(value)`.
class ISubscriptional : public virtual Object {
public:
    virtual void subscribe(const Value& value) = 0;
    virtual void unsubscribe(const Value& value) = 0;
};

/// Tells subscribers which value is the current one. They may end without unregistering.
class ISubscribtionalTarget : public virtual Object {
public:
    virtual void register_(ISubscriptional* subscriber) = 0;
    virtual void unregister(ISubscriptional* subscriber) = 0;
};

/// The subscribers of a source, each once.
class Subscribers {
public:
    using Call = void (ISubscriptional::*)(const Value&);

    /// Both tell whether that changed anything.
    bool add(ISubscriptional* subscriber);
    bool remove(const ISubscriptional* subscriber);
    void tell(Call call, const Value& value);

private:
    std::vector<Weak<ISubscriptional>> list_;
};

/// A value that is set by its owner; null and undefined mean that there is none.
class SubscribeValue final : public ISubscribtionalTarget {
public:
    const Value& value() const { return value_; }
    void setValue(const Value& value);

    void register_(ISubscriptional* subscriber) override;
    void unregister(ISubscriptional* subscriber) override;

private:
    Value value_;
    Subscribers subscribers_;
};

/// Subscribes everybody, with the value null, while a trigger is true.
class SubscribeOnTrigger final : public ISubscribtionalTarget, public ISuspended {
public:
    explicit SubscribeOnTrigger(Ref<ITrigger> trigger) : trigger_(std::move(trigger)) {}
    void init() override;

    void register_(ISubscriptional* subscriber) override;
    void unregister(ISubscriptional* subscriber) override;
    void release() override;

private:
    void setSubscribed(bool subscribed);

    Ref<ITrigger> trigger_;
    Slot slot_;
    bool subscribed_ = false;
    Subscribers subscribers_;
};

}  // namespace utils
