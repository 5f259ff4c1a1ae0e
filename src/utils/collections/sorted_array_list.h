#pragma once

#include <utility>
#include <vector>

#include "utils/collections/list_view.h"
#include "utils/comparison/comparison.h"

namespace utils {

/// The items of another list in order. An item that changes moves to its new place.
class SortedArrayList final : public AbstractListView, public ISuspended {
public:
    SortedArrayList(Ref<IListView> source, Ref<IComparison> comparison)
        : source_(std::move(source)), comparison_(std::move(comparison)) {}
    void init() override;

    /// Undefined outside the list.
    Value getItemAt(int index, int prefetch = 0) const override;

    /// Empties the list, item by item.
    void release() override;

private:
    void add(const Value& item);
    void remove(int index);
    void itemChanged(const Value& item);

    Ref<IListView> source_;
    Ref<IComparison> comparison_;
    std::vector<Slot> slots_;  // of the items, in their order
    Slot addedSlot_;
    Slot removedSlot_;
};

/// What a list control shows of a set of objects: those that pass a filter, in order. Each object
/// is looked at anew whenever it changes.
class BindingListCollection : public ArrayList {
public:
    /// Without a filter everything is shown. Without a comparison the objects stand in the order in
    /// which each was first shown.
    template <class T, class Filter = std::nullptr_t>
    explicit BindingListCollection(const std::vector<Ref<T>>& data, Filter itemsFilter = nullptr,
                                   Ref<IComparison> comparison = nullptr)
        : initial_(data.begin(), data.end()),
          filter_(functionOfValue<bool>(std::move(itemsFilter))),
          comparison_(std::move(comparison)) {}
    void init() override;

    void push(const Ref<INotifyPropertyChanged>& item);
    /// An object that isn't in the set is ignored.
    void removeItem(const Ref<INotifyPropertyChanged>& item);
    /// For when something outside the objects changes what the filter or the comparison says.
    void updateAll() { updateItems(); }

    // What is shown follows from the objects: changing it from outside is a `NotImplementsError`.
    void addItemAt(const Value& item, int index) override;
    Value removeItemAt(int index) override;
    Value setItemAt(const Value& item, int index) override;
    void removeAll() override;
    void itemUpdated(const Value& item) override;

protected:
    void updateItems();
    void updateItem(const Value& item);

    void onDestroy() override;

private:
    struct Input {
        Ref<INotifyPropertyChanged> item;
        Slot slot;
    };

    std::vector<Ref<INotifyPropertyChanged>> initial_;
    std::vector<Input> input_;
    std::function<bool(const Value&)> filter_;
    Ref<IComparison> comparison_;
};

}  // namespace utils
