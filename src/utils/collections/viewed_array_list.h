#pragma once

#include <vector>

#include "utils/collections/list_view.h"
#include "utils/workflow/suspendable.h"

namespace utils {

/// The list that a model owns and changes, and shows to others as an `IListView`.
class ViewedArrayList final : public AbstractListView, public IList {
public:
    ViewedArrayList() = default;
    template <class T>
    explicit ViewedArrayList(const std::vector<T>& items)
        : AbstractListView({items.begin(), items.end()}) {}

    int length() const override { return AbstractListView::length(); }
    Value getItemAt(int index, int prefetch = 0) const override {
        return AbstractListView::getItemAt(index, prefetch);
    }
    int getItemIndex(const Value& item) const override {
        return AbstractListView::getItemIndex(item);
    }
    std::vector<Value> toArray() const override { return AbstractListView::toArray(); }
    Signal<const CollectionChange&>& collectionChanged() override {
        return AbstractListView::collectionChanged();
    }

    void addItemAt(const Value& item, int index) override { insert(item, index); }
    Value removeItemAt(int index) override { return take(index); }
    /// An item that isn't there is a `RangeError`.
    Value removeItem(const Value& item) { return take(getItemIndex(item)); }
    /// Listeners see the old item go and the new one come.
    Value setItemAt(const Value& item, int index) override;
    /// Listeners see each item go, from first to last.
    void removeAll() override;
    /// Not supported: items that change tell it themselves.
    void itemUpdated(const Value& item) override;
};

/// The list of what is in use at the moment: an item stays until the handle is released that came
/// with it.
class SuspendedList final : public AbstractListView, public ISuspendable {
public:
    /// Undefined outside the list.
    Value getItemAt(int index, int prefetch = 0) const override;

    Ref<ISuspended> suspend(Object* item) override;

private:
    void drop(const Value& item);
};

}  // namespace utils
