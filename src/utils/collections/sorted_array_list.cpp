/*
 * Keeps items in the order of a comparison while they change. `SortedArrayList` follows a source
 * list and moves a single item when one of its properties changes; `slots_` runs parallel to the
 * stored items, so both must be changed at the same index. `BindingListCollection` has its items
 * pushed in, keeps them all in `input_`, and shows only those that pass the filter. There, every
 * change of an item ends in `updateItem`.
 */
#include "utils/collections/sorted_array_list.h"

#include <algorithm>

#include "utils/errors.h"

namespace utils {

void SortedArrayList::init() {
    for (const Value& each : source_->toArray()) add(each);
    addedSlot_ =
        source_->itemAdded().add(this, [this](IListView&, const Value& item, int) { add(item); });
    // The source's index is ignored, since the item stands at a different place in the sorted
    // order.
    removedSlot_ = source_->itemRemoved().add(
        this, [this](IListView&, const Value& item, int) { remove(getItemIndex(item)); });
}

Value SortedArrayList::getItemAt(int index, int prefetch) const {
    // The prefetch is added to the index, and a place outside the list gives an empty value, not
    // an error: with 3 items, index 2 and prefetch 1 ask for place 3 and get nothing.
    index += prefetch;
    return index >= 0 && index < length() ? AbstractListView::getItemAt(index) : Value();
}

void SortedArrayList::release() {
    addedSlot_.remove();
    removedSlot_.remove();
    while (length() > 0) remove(0);
}

void SortedArrayList::add(const Value& item) {
    // Stays empty for an item that can't tell of changes, but is still stored to keep `slots_` in
    // step with the items.
    Slot slot;
    if (auto* changing = item.object<INotifyPropertyChanged>()) {
        slot = changing->propertyChangedSignal().add(
            this, [this](INotifyPropertyChanged& changed, std::string_view, const Value&) {
                itemChanged(&changed);
            });
    }
    const auto itemAt = [this](int i) { return getItemAt(i); };
    const int index = BinarrySearchPosition(length(), itemAt, item, *comparison_).nearestIndex;
    // Goes in before the signals are sent, so that a handler finds a slot for each item.
    slots_.insert(slots_.begin() + index, slot);
    store(item, index);
    tell(Kind::Add, item, index, index);
    tellLength();
}

void SortedArrayList::remove(int index) {
    if (index < 0) return;
    slots_[static_cast<size_t>(index)].remove();
    slots_.erase(slots_.begin() + index);
    take(index);
}

void SortedArrayList::itemChanged(const Value& item) {
    const int index = getItemIndex(item);
    // Shows the list as if the changed item were missing, because a search needs the rest to be in
    // order. With the item at 1 of 4, places 0, 1, 2 read the items at 0, 2, 3.
    const auto otherAt = [&](int i) { return getItemAt(i < index ? i : i + 1); };
    const BinarrySearchPosition place(length() - 1, otherAt, item, *comparison_);
    // The place found among the others equals the old index, so the item needn't move and no
    // signal is sent.
    if (place.nearestIndex == index) return;
    remove(index);
    add(item);
}

void BindingListCollection::init() {
    for (const Ref<INotifyPropertyChanged>& each : std::exchange(initial_, {})) push(each);
}

void BindingListCollection::onDestroy() {
    // Named with its class, because this class's own `removeAll` throws.
    ArrayList::removeAll();
}

void BindingListCollection::push(const Ref<INotifyPropertyChanged>& item) {
    const Slot slot = item->propertyChangedSignal().add(
        this, [this](INotifyPropertyChanged& changed, std::string_view, const Value&) {
            updateItem(&changed);
        });
    input_.push_back({item, slot});
    updateItem(item);
}

void BindingListCollection::removeItem(const Ref<INotifyPropertyChanged>& item) {
    const auto found = std::ranges::find(input_, item, &Input::item);
    if (found == input_.end()) return;
    found->slot.remove();
    input_.erase(found);
    // An item that the filter keeps out is in `input_` but not in the list, so the index may be
    // -1.
    const int index = getItemIndex(item);
    if (index >= 0) ArrayList::removeItemAt(index);
}

void BindingListCollection::updateItems() {
    // Walks a copy, so that `input_` may change while the updates are told.
    for (const Input& each : std::vector(input_)) updateItem(each.item);
}

void BindingListCollection::updateItem(const Value& item) {
    const bool passes = !filter_ || filter_(item);
    const int index = getItemIndex(item);
    const bool shown = index >= 0;
    // With a comparison, a shown item is taken out even if it still passes, and is put back below
    // at the place that now fits. Without one it keeps its place.
    if (shown && (!passes || comparison_)) ArrayList::removeItemAt(index);
    if (!passes || (shown && !comparison_)) return;
    ArrayList::addItemAt(
        item,
        comparison_ ? BinarrySearchPosition(toArray(), item, *comparison_).nearestIndex : length());
}

void BindingListCollection::addItemAt(const Value&, int) {
    throw NotImplementsError();
}
Value BindingListCollection::removeItemAt(int) {
    throw NotImplementsError();
}
Value BindingListCollection::setItemAt(const Value&, int) {
    throw NotImplementsError();
}
void BindingListCollection::removeAll() {
    throw NotImplementsError();
}
void BindingListCollection::itemUpdated(const Value&) {
    throw NotImplementsError();
}

}  // namespace utils
