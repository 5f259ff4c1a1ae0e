#include "services/model/assets/file_cache.h"

#include <mutex>

#include "platform/system/jobs.h"
#include "services/model/assets/asset_tasks.h"

namespace model {

std::optional<File> FileCache::copyOf(const AssetUrl& url) const {
    try {
        return folder_.at(url.url());
    } catch (const FileError&) {
        return {};  // the path leads out of the folder
    }
}

void FileCache::cache(const AssetUrl& url, const Ref<AssetData>& data) {
    const std::optional<File> copy = copyOf(url);
    if (!copy) return;
    const auto write = [file = *copy, bytes = data->bytes] {
        static std::mutex writing;  // two copies of the same file would mix
        const std::lock_guard lock(writing);
        file.write(*bytes);
    };
    // A failure does no harm: the game has the data, and only needs a connection for it next time.
    Jobs::start(nullptr, write, [](std::future<void>) {});
}

bool FileCache::hasResource(const AssetUrl& url) const {
    const std::optional<File> copy = copyOf(url);
    return copy && copy->exists() && !copy->isFolder();
}

Ref<IAssetTask> FileCache::getAsset(const AssetUrl& url, const ResourceParam& param) const {
    return make<AssetTaskFromFileImpl>(url, param, folder_.at(url.url()));
}

}  // namespace model
