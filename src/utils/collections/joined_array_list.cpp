/*
 * Builds lists out of other lists and keeps them up to date by their signals. `FilteredListView`
 * follows one source through a `ListViewWrapper`, while `JoinedArrayList` listens to each of its
 * lists and passes whole batches to `append` and `removeItems`.
 */
#include "utils/collections/joined_array_list.h"

#include <algorithm>

namespace utils {

void FilteredListView::init() {
    follower_ = make<ListViewWrapper>(
        source_,
        [this](const Value& item) {
            if (filter_(item)) insert(item, length());
        },
        [this](const Value& item) {
            // The index in the source is of no use here, as filtered items stand elsewhere; the
            // item is looked up instead.
            const int index = getItemIndex(item);
            if (index >= 0) take(index);
        });
}

void JoinedArrayList::init() {
    for (const Ref<IListView>& each : std::exchange(initial_, {})) addList(each);
}

void JoinedArrayList::addList(const Ref<IListView>& list) {
    append(list->toArray());
    const Slot slot = list->collectionChanged().add(this, [this](const CollectionChange& change) {
        if (change.kind == Kind::Add) append(change.items);
        if (change.kind == Kind::Remove) removeItems(change.items);
    });
    lists_.emplace_back(list, slot);
}

void JoinedArrayList::removeList(const Ref<IListView>& list) {
    const auto found =
        std::ranges::find_if(lists_, [&](const auto& each) { return each.first == list; });
    if (found == lists_.end()) return;
    // Copied before the erase, which makes `found` invalid.
    const auto [removed, slot] = *found;
    lists_.erase(found);
    Slot(slot).remove();
    removeItems(list->toArray());
}

void JoinedArrayList::append(const std::vector<Value>& items) {
    for (const Value& each : items) {
        const int index = length();
        store(each, index);
        tell(Kind::Add, each, index);
    }
    // The length is told once for the whole batch, after the signals of its items.
    tellLength();
}

void JoinedArrayList::removeItems(const std::vector<Value>& items) {
    for (const Value& each : items) {
        const int index = getItemIndex(each);
        if (index < 0) continue;
        erase(index);
        tell(Kind::Remove, each, index);
    }
    tellLength();
}

}  // namespace utils
