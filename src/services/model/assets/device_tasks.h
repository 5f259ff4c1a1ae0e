#pragma once

#include "platform/core/injector.h"
#include "services/config/embeded_storage.h"
#include "services/model/assets/asset_task.h"

namespace model {

class FileCache;

/// Takes resources from where they are nearest: compiled into the program, installed with it, or on
/// the content server.
class AssetTasksFabricMobileImpl final : public IAssetTasksFabric {
public:
    explicit AssetTasksFabricMobileImpl(Inject in);

    Ref<IAssetTask> createTask(const AssetUrl& url, const ResourceParam& param) override;

private:
    Ref<config::IEmbededStorage> embeded_;
    Ref<FileCache> cache_;
};

}  // namespace model
