#pragma once

#include "platform/system/file.h"
#include "services/model/assets/asset_task.h"

namespace model {

/// Keeps copies of what came from the content server, for as long as the system leaves them there.
class FileCache final : public virtual Object {
public:
    explicit FileCache(File folder) : folder_(std::move(folder)) {}

    /// Keeps the data as the copy of that path, behind the scenes.
    void cache(const AssetUrl& url, const Ref<AssetData>& data);
    bool hasResource(const AssetUrl& url) const;
    /// A task that reads the copy.
    Ref<IAssetTask> getAsset(const AssetUrl& url, const ResourceParam& param) const;

private:
    /// None for a path that leads out of the folder.
    std::optional<File> copyOf(const AssetUrl& url) const;

    const File folder_;
};
using IFileCache = FileCache;

}  // namespace model
