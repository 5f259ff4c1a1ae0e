#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "services/model/assets/game_assets.h"
#include "utils/workflow/parallel_worker.h"

namespace model {

/// Resources that are loaded and released together: the files of a module, or all that a screen
/// needs before it can be built.
///
///     group_->addResource(assets.atlasXml("game").type(ResourceType::XML_STORAGE).withAlias("xml"));
///     group_->addCompleteHandler(this, [this] {
///     build(group_->getResource<IXMLStorageResource>("xml")); }); group_->start();
class AssetsGroup : public virtual ISuspended {
public:
    explicit AssetsGroup(Ref<IGameAssets> loader) : loader_(std::move(loader)) {}

    void addResource(const ResourceParam& param) { requests_.push_back(param); }
    /// Takes in a handle from elsewhere, as one of its own.
    void registerResourceItem(const std::string& alias, const Ref<IResourceItem>& handle);
    /// All of it is added by now. It may be complete when this returns.
    virtual void start();

    /// Calls `handler` when everything has loaded or failed. To be added before the start.
    void addCompleteHandler(Object* owner, std::function<void()> handler) {
        completeSignal_.addOnce(owner, std::move(handler));
    }

    /// Null while it loads, and when there is none. A resource that failed is here, too: ask it
    /// `isLoaded`.
    template <class Resource = IResourceItem>
    Ref<Resource> getResource(const std::string& alias) const {
        return cast<Resource>(find(alias));
    }
    /// What has loaded or failed so far, the earliest first.
    std::vector<std::string> aliases() const;
    std::vector<Ref<IResourceItem>> resources() const;

    /// Also lets go of what still loads, as soon as it has.
    void release() override;

protected:
    void onDestroy() override { release(); }

    /// Everything is here, and nobody was told yet.
    virtual void beforeComplete() {}

    const Ref<IGameAssets>& gameAssets() const { return loader_; }
    IAssets& assets() const { return loader_->assets(); }
    bool released() const { return released_; }

private:
    Ref<IResourceItem> find(const std::string& alias) const;
    void wait(const Ref<AsyncTask>& task, const std::string& alias,
              const Ref<IResourceItem>& handle);
    void take(const std::string& alias, const Ref<IResourceItem>& handle);
    void complete();

    Ref<IGameAssets> loader_;
    bool released_ = false;
    std::vector<ResourceParam> requests_;
    Ref<ParallelWorker> worker_ = make<ParallelWorker>([this] { complete(); });
    std::vector<std::pair<std::string, Ref<IResourceItem>>> resources_;
    Signal<> completeSignal_;
};

}  // namespace model
