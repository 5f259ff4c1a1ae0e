/*
 * Ties work to the items of a list or to a trigger. `ListViewWrapper` is the base for following a
 * list: it tells the items already there, then those that come and go, and `ListViewSuspender`
 * uses it to hold one handle for each item. `ListViewTrigger` listens by itself and keeps a count,
 * while `ItemInList` goes the other way and changes a list when its trigger changes.
 */
#include "utils/collections/list_view_wrapper.h"

#include <algorithm>

namespace utils {

void ListViewWrapper::init() {
    if (added_) addedSlot_ = list_->itemAdded().add(this, added_);
    if (removed_) removedSlot_ = list_->itemRemoved().add(this, removed_);
    if (added_) tellAll(added_);
}

void ListViewWrapper::release() {
    addedSlot_.remove();
    removedSlot_.remove();
    // Both handlers are taken out first, so a second release tells nothing.
    const ItemHandler added = std::exchange(added_, nullptr);
    const ItemHandler removed = std::exchange(removed_, nullptr);
    if (added && removed) tellAll(removed);
}

void ListViewWrapper::tellAll(const ItemHandler& handler) {
    for (int i = 0; i < list_->length(); ++i) handler(*list_, list_->getItemAt(i), i);
}

void ListViewSuspender::init() {
    follower_ = make<ListViewWrapper>(
        list_,
        [this](const Ref<Object>& item) {
            held_.emplace_back(item, suspendable_->suspend(item.get()));
        },
        [this](const Ref<Object>& item) {
            const auto found =
                std::ranges::find(held_, item, [](const auto& each) { return each.first; });
            if (found == held_.end()) return;
            // Keeps the handle alive past the erase, so that it is released when `held_` no longer
            // lists it.
            const Ref<ISuspended> handle = found->second;
            held_.erase(found);
            handle->release();
        });
}

void ListViewSuspender::onDestroy() {
    // Releases whatever is still held; after a release that has emptied `held_` there is nothing
    // left to do.
    for (const auto& [item, handle] : std::exchange(held_, {})) handle->release();
}

bool ListViewTrigger::calcValue() const {
    // Looks through the list itself, because `count_` is kept only between `viewConnected` and
    // `viewDisconnected`.
    for (int i = 0; i < list_->length(); ++i) {
        if (filter_(list_->getItemAt(i))) return true;
    }
    return false;
}

void ListViewTrigger::viewConnected() {
    const std::vector<Value> items = list_->toArray();
    count_ = static_cast<int>(std::ranges::count_if(items, filter_));
    addedSlot_ = list_->itemAdded().add(this, [this](IListView&, const Value& item, int) {
        // Only the step from 0 to 1 changes the value; a second passing item just raises the
        // count. Removal mirrors this at the step from 1 to 0.
        if (filter_(item) && ++count_ == 1) dispatchChanged();
    });
    removedSlot_ = list_->itemRemoved().add(this, [this](IListView&, const Value& item, int) {
        if (filter_(item) && --count_ == 0) dispatchChanged();
    });
}

void ListViewTrigger::viewDisconnected() {
    addedSlot_.remove();
    removedSlot_.remove();
    count_ = 0;
}

void ItemInList::init() {
    follower_ = make<TriggerHandler>(trigger_, [this](bool shown) { show(shown); });
}

void ItemInList::show(bool shown) {
    if (shown) {
        item_ = getItem();
        list_->addItem(item_);
        return;
    }
    // Forgetting the item first lets `show(false)` run again without effect, as when destruction
    // follows a release.
    const Ref<Object> item = std::exchange(item_, nullptr);
    const int index = item ? list_->getItemIndex(item) : -1;
    if (index < 0) return;
    list_->removeItemAt(index);
    removeItem(item);
}

}  // namespace utils
