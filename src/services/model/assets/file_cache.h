#pragma once

#include "platform/system/file.h"
#include "services/model/assets/asset_task.h"

namespace model {

/// Keeps copies of what came by the network, for as long as the system leaves them there. When they
/// get too many, the oldest go.
class FileCache final : public virtual Object {
public:
    explicit FileCache(File folder, size_t mostBytes = 200 * 1024 * 1024)
        : folder_(std::move(folder)), mostBytes_(mostBytes) {}

    /// The place for the copies of a player of that program, by the rules of the system. If the
    /// player's files aren't where the system wants them, it is beside them.
    static File userFolder(const std::string& program);

    /// Keeps the data as the copy of that path, behind the scenes.
    void cache(const AssetUrl& url, const Ref<AssetData>& data);
    bool hasResource(const AssetUrl& url) const;
    /// A task that reads the copy.
    Ref<IAssetTask> getAsset(const AssetUrl& url, const ResourceParam& param) const;

private:
    /// None for a path that leads out of the folder.
    std::optional<File> copyOf(const AssetUrl& url) const;

    const File folder_;
    const size_t mostBytes_;
};
using IFileCache = FileCache;

}  // namespace model
