#include "model/assets/file_cache.h"

#include <mutex>

#include "model/assets/asset_tasks.h"
#include "platform/system/jobs.h"

namespace model {

void FileCache::cache(const AssetUrl& url, const Ref<AssetData>& data) {
    if (File::leadsOut(url.url())) return;
    const auto write = [file = folder_.at(url.url()), bytes = data->bytes] {
        static std::mutex writing;  // two copies of the same file would mix
        const std::lock_guard lock(writing);
        file.write(*bytes);
    };
    // The game has its data in any case: without a copy it only can't play on without a connection.
    Jobs::start(nullptr, write, [](std::future<void>) {});
}

bool FileCache::hasResource(const AssetUrl& url) const {
    if (File::leadsOut(url.url())) return false;
    const File copy = folder_.at(url.url());
    return copy.exists() && !copy.isFolder();
}

Ref<IAssetTask> FileCache::getAsset(const AssetUrl& url, const ResourceParam& param) const {
    return make<AssetTaskFromFileImpl>(url, param, folder_.at(url.url()));
}

}  // namespace model
