/*
 * Carries out the changes of a list in a fixed order: first the storage, then the item's own
 * signal, then the collection's, then the length. Handlers therefore find the list already
 * changed.
 */
#include "utils/collections/list_view.h"

#include "utils/errors.h"

namespace utils {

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
    // The item is kept, since the signals still need it after it has left the storage.
    const Value item = erase(index);
    tell(Kind::Remove, item, index);
    tellLength();
    return item;
}

void AbstractListView::tell(Kind kind, const Value& item, int index, int location,
                            int oldLocation) {
    (kind == Kind::Add ? itemAdded_ : itemRemoved_).dispatch(*this, item, index);
    collectionChanged_.dispatch({kind, location, oldLocation, {item}});
}

Value EmptyList::getItemAt(int, int) const {
    // Throws for any index, as no index can be valid here.
    throw IllegalOperationError();
}

}  // namespace utils
