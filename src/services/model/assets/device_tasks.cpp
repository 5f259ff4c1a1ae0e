#include "services/model/assets/device_tasks.h"

#include "services/model/assets/asset_tasks.h"
#include "services/model/assets/file_cache.h"

namespace model {

AssetTasksFabricMobileImpl::AssetTasksFabricMobileImpl(Inject in)
    : embeded_(in), cache_(in.optional()) {}

Ref<IAssetTask> AssetTasksFabricMobileImpl::createTask(const AssetUrl& url,
                                                       const ResourceParam& param) {
    if (embeded_->hasAsset(url.url())) {
        return make<AssetTaskEmbededImpl>(url, param, embeded_->getAsset(url.url()));
    }
    if (!File::leadsOut(url.url())) {
        // `File::at` refuses links that lead elsewhere, but whoever installed the game may have put
        // some there. So the file is opened as a root of its own.
        const File installed(File::installation().path() + "/" + url.url());
        if (installed.exists()) {
            if (param.type() == ResourceType::NATIVE_PATH) {
                return make<NativePatchTask>(url, param, installed);
            }
            return make<AssetTaskFromFileImpl>(url, param, installed);
        }
    }
    return make<AssetTaskWebImpl>(url, param, cache_);
}

}  // namespace model
