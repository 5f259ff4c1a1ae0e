/*
 * Carries out changes of two lists so that listeners hear of them item by item, and ties each
 * entry of the second list to a handle whose release takes it out again.
 */
#include "utils/collections/viewed_array_list.h"

#include "utils/errors.h"
#include "utils/workflow/hold.h"

namespace utils {

Value ViewedArrayList::setItemAt(const Value& item, int index) {
    // Copied first, as `item` may refer to an element of this very list, which take() removes.
    const Value added = item;
    const Value old = take(index);
    insert(added, index);
    return old;
}

void ViewedArrayList::removeAll() {
    while (length() > 0) take(0);
}

void ViewedArrayList::itemUpdated(const Value&) {
    throw NotImplementsError(this, "itemUpdated");
}

Value SuspendedList::getItemAt(int index, int prefetch) const {
    // The offset counts before the check: with three items, index 2 and prefetch 1 ask for place 3
    // and give undefined.
    index += prefetch;
    return index >= 0 && index < length() ? AbstractListView::getItemAt(index) : Value();
}

// Listeners of this list get no index: an item comes last, and goes from wherever it is.

Ref<ISuspended> SuspendedList::suspend(Object* item) {
    const int index = length();
    const auto handle =
        make<SuspendedWithCallback>([self = Weak<SuspendedList>(this), item = Ref<Object>(item)] {
            // The handle may outlive the list, so it holds it weakly.
            if (self) self->drop(item);
        });
    return holdBy(handle, [&] {
        store(item, index);
        tell(Kind::Add, item, -1, -1, index);
        tellLength();
    });
}

void SuspendedList::drop(const Value& item) {
    const int index = getItemIndex(item);
    erase(index);
    tell(Kind::Remove, item, -1, index);
    tellLength();
}

}  // namespace utils
