#pragma once

#include <utility>

#include "platform/core/signal.h"
#include "platform/core/value.h"

/// A value whose listeners hear of each change, with the new and the old value. Setting an equal
/// value tells nobody; dynamic values compare loosely.
template <class T>
class ObservableValue : public virtual Object {
public:
    explicit ObservableValue(T value = T()) : value_(std::move(value)) {}

    const T& value() const { return value_; }
    void setValue(T value) { storeAndNotify(std::move(value), false); }
    /// Stores and notifies even when nothing changed.
    void forceValue(T value) { storeAndNotify(std::move(value), true); }

    /// `handler` takes (new value, old value), or nothing.
    template <class F>
    Slot connect(Object* owner, F&& handler) {
        return changed_.add(owner, std::forward<F>(handler));
    }
    /// The same, and calls the handler with (value, value) at once.
    template <class F>
    Slot connectNow(Object* owner, F handler) {
        const Slot slot = changed_.add(owner, handler);
        if constexpr (std::is_invocable_v<F&, const T&, const T&>) {
            handler(value_, value_);
        } else {
            handler();
        }
        return slot;
    }

    bool hasProperty(std::string_view name) const override { return name == "value"; }
    Value getProperty(std::string_view name) const override {
        if constexpr (std::is_constructible_v<Value, const T&>) {
            if (name == "value") return Value(value_);
        }
        return Object::getProperty(name);
    }

protected:
    /// Every store passes through these two steps; a guarded value refuses by overriding both. They
    /// return the old value, or the current one when nothing was stored.
    virtual T store(T value) { return std::exchange(value_, std::move(value)); }
    virtual T storeAndNotify(T value, bool forced) {
        const bool notify = forced || !same(value_, value);
        T old = store(std::move(value));
        if (notify) changed_.dispatch(value_, old);
        return old;
    }

private:
    static bool same(const T& a, const T& b) {
        if constexpr (std::is_same_v<T, Value>) {
            return a.looseEquals(b);
        } else {
            return a == b;
        }
    }

    T value_;
    Signal<const T&, const T&> changed_;
};

/// What happened to a list: which items came, went or changed, and where (-1: no place).
struct CollectionChange {
    enum class Kind { Add, Remove, Replace, Update, Reset };

    Kind kind;
    int location = -1;
    int oldLocation = -1;
    std::vector<Value> items;
};

/// The list contract that list controls accept.
class IList : public virtual Object {
public:
    virtual int length() const = 0;
    /// `prefetch` belongs to lists that load their items; lists in memory ignore it. An index
    /// outside the list is a `RangeError`.
    virtual Value getItemAt(int index, int prefetch = 0) const = 0;
    /// The first index of the item, or -1.
    virtual int getItemIndex(const Value& item) const = 0;
    virtual std::vector<Value> toArray() const = 0;

    virtual void addItem(const Value& item) { addItemAt(item, length()); }
    virtual void addItemAt(const Value& item, int index) = 0;
    virtual Value removeItemAt(int index) = 0;
    virtual Value setItemAt(const Value& item, int index) = 0;
    virtual void removeAll() = 0;
    /// Tells that something inside the item changed.
    virtual void itemUpdated(const Value& item) = 0;

    virtual Signal<const CollectionChange&>& collectionChanged() = 0;
};

/// A plain list in memory that tells of each change.
class ArrayList : public virtual IList {
public:
    explicit ArrayList(std::vector<Value> items = {}) : items_(std::move(items)) {}

    int length() const override { return static_cast<int>(items_.size()); }
    Value getItemAt(int index, int prefetch = 0) const override;
    int getItemIndex(const Value& item) const override;
    std::vector<Value> toArray() const override { return items_; }
    void addItemAt(const Value& item, int index) override;
    Value removeItemAt(int index) override;
    Value setItemAt(const Value& item, int index) override;
    void removeAll() override;
    void itemUpdated(const Value& item) override;
    Signal<const CollectionChange&>& collectionChanged() override { return changed_; }

private:
    void check(int index, int limit) const;

    std::vector<Value> items_;
    Signal<const CollectionChange&> changed_;
};
