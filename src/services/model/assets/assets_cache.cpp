/*
 * Keeps loaded exactly the resources that the latest cache() call named. Each one is held by its
 * handle, and once loaded, what the mapping makes of it is stored under both its url and its
 * alias.
 */
#include "services/model/assets/assets_cache.h"

#include <algorithm>

#include "utils/errors.h"

namespace model {

void AssetsCache::cache(const std::vector<ResourceParam>& requests) {
    const auto isHeld = [this](const ResourceParam& param) {
        return std::ranges::any_of(
            held_, [&](const Held& each) { return each.param.url() == param.url(); });
    };
    const auto isWanted = [&](const Held& held) {
        return std::ranges::find(requests, held.param.url(), &ResourceParam::url) != requests.end();
    };
    const auto unwanted = std::ranges::stable_partition(held_, isWanted);
    // The unwanted entries are copied out and erased from held_ first, so held_ is already up to
    // date when drop() releases their handles.
    const std::vector<Held> dropped(unwanted.begin(), unwanted.end());
    held_.erase(unwanted.begin(), unwanted.end());
    for (const Held& each : dropped) drop(each);
    for (const ResourceParam& each : requests) {
        // held_ grows with each request, so a url that is listed twice is loaded once.
        if (!isHeld(each)) request(each);
    }
}

void AssetsCache::request(const ResourceParam& param) {
    const Ref<IResourceItem> handle = loader_->getResourceItem(param);
    held_.push_back({param, handle});
    const Ref<ISuspended> loading = ready_->suspend(this);
    handle->addCompleteHandler(nullptr, [cache = Ref(this), param, handle, loading] {
        uncaught::guard([&] {
            // This return leaves only the guarded function. The release below still runs, so a
            // failed resource doesn't keep ready_ waiting.
            if (!handle->isLoaded()) return;
            const Value value = cache->mapping_(param, handle);
            cache->values_[param.url()] = value;
            cache->values_[param.alias()] = value;
        });
        loading->release();
    });
}

void AssetsCache::drop(const Held& held) {
    values_.erase(held.param.url());
    values_.erase(held.param.alias());
    held.handle->release();
}

// The reference points into values_ and is good only until cache() drops that resource.
const Value& AssetsCache::getValue(const std::string& key) const {
    const auto found = values_.find(key);
    if (found == values_.end()) throw NoMatchError(key);
    return found->second;
}

}  // namespace model
