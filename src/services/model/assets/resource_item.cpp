/*
 * Turns the outcome of one asset task into a resource shared by several handles. create() picks
 * the class by kind, init() listens to the task, takeData() stores the data and has
 * taskCompleted() convert it, and complete() dispatches the signal that completes the handles.
 * Item and handles hold references to each other, so the resource stays until each handle is
 * released; the last one leads to remove(), which aborts the task.
 */
#include "services/model/assets/resource_item.h"

#include <map>

#include "platform/core/encoding/json.h"
#include "services/model/assets/image_resource.h"
#include "services/model/assets/layout_ui_resource.h"
#include "services/model/assets/sound_resource.h"
#include "utils/functional/next_frame.h"
#include "utils/text/format.h"

namespace model {
namespace {

/// For kinds whose handles read the data as it came.
template <class Referer>
class PlainResourceItem final : public ResourceItem {
public:
    using ResourceItem::ResourceItem;

private:
    Ref<ResourceReferer> makeReferer() override { return make<Referer>(this); }
};

template <class Item>
Ref<ResourceItem> createItem(Injector& injector, const Ref<IAssetTask>& task) {
    return injector.create<Item>(task);
}

// Plain function pointers, one per kind, that create() looks up with at(): a kind without an entry
// throws std::out_of_range.
const std::map<ResourceType*, Ref<ResourceItem> (*)(Injector&, const Ref<IAssetTask>&)> KINDS{
    {ResourceType::RAW, &createItem<PlainResourceItem<RawResourceReferer>>},
    {ResourceType::IMAGE, &createItem<ImageResourceItem>},
    {ResourceType::LAYOUT_UI, &createItem<LayoutUIResource>},
    {ResourceType::XML_STORAGE, &createItem<PlainResourceItem<XmlStorageResourceReferer>>},
    {ResourceType::SOUND, &createItem<SoundResource>},
    {ResourceType::JSON_RESOURCE, &createItem<PlainResourceItem<JSONResourceReferer>>},
    {ResourceType::NATIVE_PATH, &createItem<PlainResourceItem<NativePathResourceReferer>>},
};

std::string_view textOf(const Ref<AssetData>& data) {
    return data && data->bytes ? ::textOf(*data->bytes) : std::string_view();
}

/// What `parse` makes of the text; its errors name the resource.
template <class Parse>
auto parsed(const Ref<ResourceItem>& item, Parse parse) {
    // Held in a local because textOf() returns a view into its bytes, which must outlast the
    // parsing.
    const Ref<AssetData> data = item ? item->dynamicData() : nullptr;
    try {
        return parse(textOf(data));
    } catch (const DataError& error) {
        throw DataError(format("parse %s %s", item->url().url(), error.message()));
    }
}

}  // namespace

// ---- Handles ------------------------------------------------------------------------------------

bool ResourceReferer::isLoaded() const {
    return data() != nullptr;
}

Ref<AssetData> ResourceReferer::data() const {
    return item_ ? item_->dynamicData() : nullptr;
}

std::exception_ptr ResourceReferer::error() const {
    // Data that arrived but couldn't be converted is kept, so there can be an error while
    // isLoaded() is true.
    return item_ ? item_->error() : nullptr;
}

void ResourceReferer::release() {
    if (!item_) return;
    // The item erases its reference to this handle, and dropping item_ could end the item, so
    // locals keep both alive until the handlers have run.
    const Ref<ResourceReferer> self(this);
    const Ref<ResourceItem> item = item_;
    item->release(*this);
    item_ = nullptr;
    released_->release();
}

std::shared_ptr<const Bytes> RawResourceReferer::rawData() const {
    const Ref<AssetData> loaded = data();
    return loaded ? loaded->bytes : nullptr;
}

Ref<XmlElement> XmlStorageResourceReferer::xml() const {
    const Ref<XmlElement> document = parsed(item(), &XmlElement::parse);
    return document ? document : make<XmlElement>("");
}

Value JSONResourceReferer::json() const {
    return parsed(item(), &parseJson);
}

std::string NativePathResourceReferer::nativePath() const {
    const Ref<AssetData> loaded = data();
    return loaded ? loaded->nativePath : "";
}

// ---- The shared item ----------------------------------------------------------------------------

Ref<ResourceItem> ResourceItem::create(Injector& injector, const Ref<IAssetTask>& task) {
    return KINDS.at(task->params().type())(injector, task);
}

void ResourceItem::init() {
    task_->completeSignal.addOnce(this, [this] { takeData(); });
}

Ref<ResourceReferer> ResourceItem::createReferer() {
    const Ref<ResourceReferer> referer = makeReferer();
    referers_.push_back(referer);
    if (completed_) {
        referer->completed_->release();
    } else {
        completeSignal.addOnce(nullptr, [referer] { referer->completed_->release(); });
    }
    return referer;
}

void ResourceItem::release(ResourceReferer& referer) {
    std::erase(referers_, &referer);
    if (referers_.empty()) remove();
}

void ResourceItem::takeData() {
    // An abort by remove() may lead here too: complete() then clears self_ and lets the item go,
    // with neither data nor error.
    if (removed_ || task_->aborted()) {
        complete();
        return;
    }
    if (task_->hasError()) {
        complete(task_->error());
        return;
    }
    data_ = task_->dynamicData();
    const auto convert = [self = Ref(this)] {
        try {
            self->taskCompleted();
        } catch (...) {
            // Even a failed conversion must complete, or those who wait would never hear of it.
            self->complete(std::current_exception());
        }
    };
    if (task_->params().competeInNextFrame()) {
        callInNextFrame(nullptr, convert);
    } else {
        convert();
    }
}

void ResourceItem::complete(const std::exception_ptr& error) {
    // Keeps the item alive through the dispatch when self_ was the last reference.
    const Ref<ResourceItem> self = std::exchange(self_, nullptr);
    if (error) logger_->warn("Error {0} {1}", {url().url(), messageOf(error)});
    // Set before the dispatch, so a handle created by a handler completes at once.
    completed_ = true;
    error_ = error;
    completeSignal.dispatch();
}

void ResourceItem::remove() {
    removed_ = true;
    data_ = nullptr;
    // Whoever asks for the address from now on gets a new item.
    removedSignal.dispatch();
    // Must come before abort(), which may end the task at once: complete() clears self_ then. Set
    // afterwards, it would keep the item alive for good.
    if (!completed_) self_ = this;
    task_->abort();
    // Asked again because abort() may have completed the item in the meantime.
    if (completed_) dispose();
}

}  // namespace model
