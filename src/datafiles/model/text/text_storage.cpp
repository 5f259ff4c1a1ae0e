/*
 * Hands out texts by key and keeps them up to date through weak references. When a library is
 * registered or tells of a change, the texts still held have their values looked up anew. A key
 * found nowhere gives an empty value, which a text takes as missing.
 */
#include "datafiles/model/text/text_storage.h"

#include <algorithm>

namespace model::text {

void TextStorage::registerLibrary(const Ref<ITextLibrary>& library) {
    library->changed.add(this, [this] { update(); });
    libraries_.push_back(library);
    // The library may have loaded before it was registered.
    update();
}

Ref<ITextItem> TextStorage::getText(std::string_view first, const std::vector<std::string>& parts) {
    std::string key(first);
    for (const std::string& part : parts) key += ':' + part;
    const std::string value(find(key));
    const Ref<TextItem> item = make<TextItem>(operators_, std::move(key), value);
    // Ended texts are swept out only when the list reaches the limit. If 40 of 64 are still held,
    // the next sweep comes at 80; if 10 are, at 64 again.
    if (items_.size() == tidyAt_) {
        std::erase_if(items_, [](const Weak<TextItem>& each) { return !each; });
        tidyAt_ = std::max<size_t>(64, 2 * items_.size());
    }
    items_.emplace_back(item);
    return item;
}

std::string_view TextStorage::find(std::string_view key) const {
    for (const Ref<ITextLibrary>& library : libraries_) {
        if (library->hasKey(key)) return library->getValue(key);
    }
    return {};
}

void TextStorage::update() {
    // Whoever shows a text may ask for new ones meanwhile.
    const std::vector<Weak<TextItem>> items = items_;
    for (const Weak<TextItem>& item : items) {
        if (item) item->setValue(find(item->key()));
    }
}

}  // namespace model::text
