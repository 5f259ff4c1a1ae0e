/*
 * Keeps a list in memory and dispatches each change after `items_` has been altered, so listeners
 * find the new state. Indexes are checked first, and a bad one throws before anything is stored or
 * told. Clearing an empty list and updating an unknown item tell nobody.
 */
#include "platform/core/observable.h"

#include <algorithm>

#include "platform/core/error.h"

using Kind = CollectionChange::Kind;

void ArrayList::check(int index, int limit) const {
    if (index < 0 || index >= limit) {
        throw RangeError("Index " + std::to_string(index) + " is outside of a list of " +
                         std::to_string(items_.size()));
    }
}

Value ArrayList::getItemAt(int index, int) const {
    check(index, length());
    return items_[static_cast<size_t>(index)];
}

int ArrayList::getItemIndex(const Value& item) const {
    const auto found = std::find(items_.begin(), items_.end(), item);
    return found == items_.end() ? -1 : static_cast<int>(found - items_.begin());
}

void ArrayList::addItemAt(const Value& item, int index) {
    // One more than the length, since adding at the end is allowed: a list of 3 takes 0 to 3.
    check(index, length() + 1);
    // Copied because `item` may refer to an element of this very list, which the insertion can
    // move before the change is sent.
    const Value added = item;
    items_.insert(items_.begin() + index, added);
    changed_.dispatch({Kind::Add, index, -1, {added}});
}

Value ArrayList::removeItemAt(int index) {
    check(index, length());
    const Value removed = items_[static_cast<size_t>(index)];
    items_.erase(items_.begin() + index);
    changed_.dispatch({Kind::Remove, index, -1, {removed}});
    return removed;
}

Value ArrayList::setItemAt(const Value& item, int index) {
    check(index, length());
    const Value old = std::exchange(items_[static_cast<size_t>(index)], Value(item));
    changed_.dispatch({Kind::Replace, index, index, {getItemAt(index)}});
    return old;
}

void ArrayList::removeAll() {
    if (items_.empty()) return;
    items_.clear();
    changed_.dispatch({Kind::Reset, -1, -1, {}});
}

void ArrayList::itemUpdated(const Value& item) {
    // Of several equal items, the change names the place of the first.
    const int index = getItemIndex(item);
    if (index >= 0) changed_.dispatch({Kind::Update, index, index, {item}});
}
