#include "utils/collections/list_to_controls_collection_binding.h"

#include <algorithm>

namespace utils {

void ListToControlsCollectionBinding::init() {
    target_->removeAll();
    for (const Value& each : source_->toArray()) add(each, target_->length());
    slot_ = source_->collectionChanged().add(this, [this](const CollectionChange& change) {
        if (change.kind == CollectionChange::Kind::Add) {
            // A negative location means the end. Two items added at location 3 go to 3 and 4.
            int index = change.location < 0 ? target_->length() : change.location;
            for (const Value& each : change.items) add(each, index++);
        } else if (change.kind == CollectionChange::Kind::Remove) {
            for (const Value& each : change.items) remove(each);
        }
    });
}

std::vector<ListToControlsCollectionBinding::Mapped>::iterator
ListToControlsCollectionBinding::find(const Value& item) {
    return std::ranges::find(mapped_, item, &Mapped::item);
}

void ListToControlsCollectionBinding::add(const Value& item, int index) {
    if (!converter_) {
        target_->addItemAt(item, index);
        return;
    }
    auto found = find(item);
    if (found == mapped_.end()) {
        const Value uiItem = converter_->createCollectionItem(item);
        found = mapped_.insert(mapped_.end(), {item, uiItem, 0});
    }
    ++found->count;
    target_->addItemAt(Value(found->uiItem), index);
}

void ListToControlsCollectionBinding::remove(const Value& item) {
    const auto found = find(item);
    if (converter_ && found == mapped_.end()) return;
    const Value uiItem = converter_ ? found->uiItem : item;
    const bool last = converter_ && --found->count == 0;
    if (last) mapped_.erase(found);
    const int index = target_->getItemIndex(uiItem);
    if (index >= 0) target_->removeItemAt(index);
    if (last) converter_->releaseCollectionItem(item, uiItem);
}

void ListToControlsCollectionBinding::release() {
    slot_.remove();
    // Emptying `mapped_` makes a second call harmless, as when destruction follows a release.
    // Without a converter it has no entries, so the null converter isn't called.
    for (const Mapped& each : std::exchange(mapped_, {})) {
        converter_->releaseCollectionItem(each.item, each.uiItem);
    }
}

}  // namespace utils
