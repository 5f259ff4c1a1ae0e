#pragma once

#include <functional>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "platform/core/observable.h"
#include "utils/binding/notify_property_changed.h"
#include "utils/binding/value_function.h"

namespace utils {

/// A list that can be watched and that only its owner changes. Each change tells `itemAdded` or
/// `itemRemoved`, then `collectionChanged`, then "length" as a property.
class IListView : public virtual INotifyPropertyChanged {
public:
    /// Sends (the list, the item, where it stands now or stood before).
    using ItemSignal = Signal<IListView&, const Value&, int>;

    virtual int length() const = 0;
    virtual Value getItemAt(int index, int prefetch = 0) const = 0;
    /// The first index of the item, or -1.
    virtual int getItemIndex(const Value& item) const = 0;
    virtual std::vector<Value> toArray() const = 0;

    virtual ItemSignal& itemAdded() = 0;
    virtual ItemSignal& itemRemoved() = 0;
    virtual Signal<const CollectionChange&>& collectionChanged() = 0;
};

/// A list for whoever knows what is in it:
///
///     ListOf<Gift> Gifts::gifts() { return gifts_; }
///     for (const Ref<Gift>& each : service->gifts().items()) …
template <class T>
class ListOf {
public:
    template <class List>
    requires std::is_convertible_v<List*, IListView*> ListOf(const Ref<List>& list) : list_(list) {}

    int length() const { return list_->length(); }
    T* operator[](int index) const { return list_->getItemAt(index).object<T>(); }
    /// A copy, which may be walked while the list changes.
    std::vector<Ref<T>> items() const {
        std::vector<Ref<T>> result;
        for (const Value& each : list_->toArray()) result.push_back(fromValue<Ref<T>>(each));
        return result;
    }

    operator const Ref<IListView>&() const { return list_; }
    IListView* operator->() const { return list_.get(); }

private:
    Ref<IListView> list_;
};

/// What lists have in common: the items, the signals, and the order in which a change is told.
class AbstractListView : public virtual IListView, public ObservableObject {
public:
    int length() const override { return items_.length(); }
    /// An index outside the list is a `RangeError`.
    Value getItemAt(int index, int /*prefetch*/ = 0) const override {
        return items_.getItemAt(index);
    }
    int getItemIndex(const Value& item) const override { return items_.getItemIndex(item); }
    std::vector<Value> toArray() const override { return items_.toArray(); }

    ItemSignal& itemAdded() override { return itemAdded_; }
    ItemSignal& itemRemoved() override { return itemRemoved_; }
    Signal<const CollectionChange&>& collectionChanged() override { return collectionChanged_; }

    const PropertyTable* properties() const override;

protected:
    using Kind = CollectionChange::Kind;

    explicit AbstractListView(std::vector<Value> items = {}) : items_(std::move(items)) {}

    /// A whole change: the storage, then everybody who has to know.
    void insert(Value item, int index);
    Value take(int index);

    // The same in parts, for lists that tell it in their own way.
    void store(const Value& item, int index) { items_.addItemAt(item, index); }
    Value erase(int index) { return items_.removeItemAt(index); }
    void tell(Kind kind, const Value& item, int index, int location = -1, int oldLocation = -1);
    void tellLength() { notify("length", length()); }

private:
    ArrayList items_;
    ItemSignal itemAdded_;
    ItemSignal itemRemoved_;
    Signal<const CollectionChange&> collectionChanged_;
};

/// A list that never has anything in it.
class EmptyList final : public AbstractListView {
public:
    static const Ref<EmptyList> INSTANCE;
    Value getItemAt(int index, int prefetch = 0) const override;
};
inline const Ref<EmptyList> EmptyList::INSTANCE = make<EmptyList>();

}  // namespace utils
