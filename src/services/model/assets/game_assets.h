#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "services/model/assets/assets.h"
#include "services/model/assets/resource_item.h"
#include "utils/trigger/trigger_listener.h"

namespace model {

/// The one road by which the game loads anything: data files, texts, pictures, atlases, layouts,
/// skeletons, sounds. Whoever asks for the same thing shares it.
///
///     picture_ = assets->getResourceItem<IImageResource>(param);
///     picture_->addCompleteHandler(this, [this] { show(picture_->texture()); });
class GameAssets final : public virtual Object {
public:
    explicit GameAssets(Inject in);

    /// The rules by which names become paths.
    IAssets& assets() const { return *assets_; }

    /// True while something loads that isn't in the background. The clouds cover the screen for as
    /// long.
    Ref<ITrigger> isWorking() const { return isWorking_; }

    /// A new handle, which the caller releases. The resource may have loaded already, or fail.
    template <class Resource = IResourceItem>
    Ref<Resource> getResourceItem(const ResourceParam& param) {
        return cast<Resource>(request(param));
    }

protected:
    /// Also ends what nobody has released: it must not outlive the container.
    void onDestroy() override;

private:
    /// How many transfers run at once. Reading local files needs no limit.
    static constexpr int LIMIT = 3;

    Ref<ResourceReferer> request(const ResourceParam& param);
    Ref<ResourceItem> createItem(const AssetUrl& url, const ResourceParam& param);

    void updateQueue();
    Ref<IAssetTask> takeNext();
    void finish(IAssetTask& task);
    void report(const IAssetTask& task) const;

    Injector& injector_;
    Ref<IAssetTasksFabric> tasks_;
    std::string resourceRoot_;
    Ref<ILogger> logger_;
    Ref<IAssets> assets_;

    std::vector<Ref<IAssetTask>> queue_;
    std::vector<Ref<IAssetTask>> loading_;
    std::map<std::pair<std::string, ResourceType*>, Ref<ResourceItem>> items_;

    Ref<Trigger> tasksWorking_ = make<Trigger>();
    Ref<SuspendedTrigger> resourcesWorking_ = make<SuspendedTrigger>(true);
    Ref<ITrigger> isWorking_ = make<OrTrigger>(tasksWorking_, resourcesWorking_);
};
using IGameAssets = GameAssets;

}  // namespace model
