#pragma once

#include <map>
#include <string>
#include <vector>

#include "platform/core/injector.h"
#include "services/model/assets/bundles/external_bundle.h"
#include "utils/trigger/trigger_listener.h"

namespace model {

/// Knows which resources lie in bundles, and waits for those that aren't here yet. The player is
/// asked once before anything is downloaded.
class ExternalResourceMap final : public IAssetTasksFabric {
public:
    /// Whatever lies in no bundle comes through `device`.
    ExternalResourceMap(Inject in, Ref<IAssetTasksFabric> device);
    void init() override;

    /// Whether the map was read. Without a connection it may be missing: then there are no bundles.
    Ref<ITrigger> ready() const { return ready_; }
    /// Only once it is ready.
    Ref<IAssetTask> createTask(const AssetUrl& url, const ResourceParam& param) override;

    /// The mean of all bundles.
    ObservableValue<double>& progress() const { return *progress_; }
    Ref<ITrigger> bundlesLoaded() const { return bundlesLoaded_; }
    /// What is still to be downloaded, in bytes.
    double bundlesSize() const;
    /// Loads all bundles at once.
    Ref<IAsyncResult> startLoading();

private:
    void take(const AssetData& content);
    void add(const Ref<BundleAsset>& asset);
    void updateProgress();
    void askPlayer();

    Injector& injector_;
    const std::string root_;
    Ref<ILogger> logger_;
    Ref<IAssetTasksFabric> device_;

    Ref<ReleasebleTrigger> ready_ = make<ReleasebleTrigger>(false);
    std::vector<Ref<ExternalBundle>> bundles_;
    std::map<std::string, Ref<ExternalBundle>> byPath_;
    Ref<AndTrigger> bundlesLoaded_ = make<AndTrigger>();
    Ref<ObservableValue<double>> progress_ = make<ObservableValue<double>>();
    bool asked_ = false;
};
using IExternalResourceMap = ExternalResourceMap;

/// The window in which the player starts the download.
class IExternalResourcesConfirmWindow : public virtual Object {
public:
    virtual void display(const Ref<IExternalResourceMap>& map) = 0;
};

/// The resources of a build that downloads its bundles.
class ServerTasksFactory final : public IAssetTasksFabric {
public:
    explicit ServerTasksFactory(Inject in);

    Ref<IAssetTask> createTask(const AssetUrl& url, const ResourceParam& param) override;

private:
    Ref<ExternalResourceMap> map_;
};

}  // namespace model
