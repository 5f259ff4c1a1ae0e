#include "utils/collections/list_view.h"

#include <algorithm>

#include "utils/errors.h"

namespace utils {

void AbstractListView::check(int index, int limit) const {
    if (index < 0 || index >= limit) {
        throw RangeError("Index " + std::to_string(index) + " is outside of a list of " +
                         std::to_string(items_.size()));
    }
}

Value AbstractListView::getItemAt(int index, int) const {
    check(index, length());
    return items_[static_cast<size_t>(index)];
}

int AbstractListView::getItemIndex(const Value& item) const {
    const auto found = std::ranges::find(items_, item);
    return found == items_.end() ? -1 : static_cast<int>(found - items_.begin());
}

const PropertyTable* AbstractListView::properties() const {
    static const PropertyTable table = PropertyTable().add<&AbstractListView::length>("length");
    return &table;
}

void AbstractListView::insert(Value item, int index) {
    store(item, index);
    tell(Kind::Add, item, index);
    tellLength();
}

Value AbstractListView::take(int index) {
    const Value item = erase(index);
    tell(Kind::Remove, item, index);
    tellLength();
    return item;
}

void AbstractListView::store(const Value& item, int index) {
    check(index, length() + 1);
    items_.insert(items_.begin() + index, item);
}

Value AbstractListView::erase(int index) {
    Value item = AbstractListView::getItemAt(index);
    items_.erase(items_.begin() + index);
    return item;
}

void AbstractListView::tell(Kind kind, const Value& item, int index, int location,
                            int oldLocation) {
    (kind == Kind::Add ? itemAdded_ : itemRemoved_).dispatch(*this, item, index);
    collectionChanged_.dispatch({kind, location, oldLocation, {item}});
}

Value EmptyList::getItemAt(int, int) const {
    throw IllegalOperationError();
}

}  // namespace utils
