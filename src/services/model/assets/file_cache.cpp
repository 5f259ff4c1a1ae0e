#include "services/model/assets/file_cache.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <mutex>
#include <tuple>

#include "platform/core/encoding/digest.h"
#include "platform/system/jobs.h"
#include "services/model/assets/asset_tasks.h"
#include "services/model/service/transport.h"

namespace model {
namespace {

/// Removes the oldest copies until the rest is small enough.
void makeRoom(const std::string& folder, size_t mostBytes) {
    namespace fs = std::filesystem;
    std::vector<std::tuple<fs::file_time_type, size_t, fs::path>> copies;
    size_t all = 0;
    for (const auto& each : fs::recursive_directory_iterator(folder)) {
        if (!each.is_regular_file()) continue;
        copies.emplace_back(each.last_write_time(), each.file_size(), each.path());
        all += each.file_size();
    }
    std::ranges::sort(copies);
    for (auto oldest = copies.begin(); all > mostBytes; ++oldest) {
        fs::remove(std::get<fs::path>(*oldest));
        all -= std::get<size_t>(*oldest);
    }
}

}  // namespace

File FileCache::userFolder(const std::string& program) {
    const char* home = std::getenv("HOME");
    if (!home || File::storage().path() != File(File::userFolder(program)).path()) {
        return File::storage().at("cache");
    }
    // The system's rules ask to ignore a relative path here.
    const char* caches = std::getenv("XDG_CACHE_HOME");
    const bool isSet = caches && caches[0] == '/';
    return File((isSet ? std::string(caches) : std::string(home) + "/.cache") + "/" + program);
}

std::optional<File> FileCache::copyOf(const AssetUrl& url) const {
    // A photo's address has a token, which changes and is no name for a file.
    if (url.extended()) {
        return folder_.at("photos").at(sha256(bytesOf(service::withoutSecrets(url.url()))));
    }
    try {
        return folder_.at(url.url());
    } catch (const FileError&) {
        return {};  // the path leads out of the folder
    }
}

void FileCache::cache(const AssetUrl& url, const Ref<AssetData>& data) {
    const std::optional<File> copy = copyOf(url);
    if (!copy) return;
    const auto write = [file = *copy, bytes = data->bytes, folder = folder_.path(),
                        most = mostBytes_] {
        static std::mutex writing;  // two copies of the same file would mix
        const std::lock_guard lock(writing);
        file.write(*bytes);
        makeRoom(folder, most);
    };
    // A failure does no harm: the game has the data, and only needs a connection for it next time.
    Jobs::start(
        nullptr, write, [](std::future<void>) {}, Jobs::Urgency::Background);
}

bool FileCache::hasResource(const AssetUrl& url) const {
    const std::optional<File> copy = copyOf(url);
    return copy && copy->exists() && !copy->isFolder();
}

Ref<IAssetTask> FileCache::getAsset(const AssetUrl& url, const ResourceParam& param) const {
    return make<AssetTaskFromFileImpl>(url, param, copyOf(url).value());
}

}  // namespace model
