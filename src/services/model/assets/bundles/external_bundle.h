#pragma once

#include <memory>
#include <string>
#include <vector>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "datafiles/model/text/text_storage.h"
#include "platform/core/observable.h"
#include "services/model/assets/asset_tasks.h"
#include "utils/trigger/trigger.h"

namespace model {

/// What the bundle map says of a bundle.
class BundleAsset final : public assets::AssetItem {
public:
    BundleAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// The SHA-256 of the archive.
    const std::string& hash() const { return hash_; }
    /// Of the archive, in bytes.
    double size() const { return size_; }
    /// The paths of what it holds, as requests name them.
    const std::vector<std::string>& resources() const { return resources_; }

private:
    std::string hash_;
    double size_;
    std::vector<std::string> resources_;
};

class BundlesAssetsList final : public assets::AssetStorage<BundleAsset> {
public:
    BundlesAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Bundle") {}
};

/// A part of the game that isn't installed with it: an archive that is downloaded once, unpacked
/// and kept.
class ExternalBundle final : public virtual Object {
public:
    /// The archive comes through `tasks` from below `root`.
    ExternalBundle(Ref<BundleAsset> asset, std::string root, Ref<IAssetTasksFabric> tasks,
                   Ref<text::ITextStorage> texts, Ref<ILogger> logger);
    void init() override;

    /// Whether it is here. From then on it stays.
    Ref<ITrigger> loaded() const { return loaded_; }
    /// From 0 to 1: the download, then the unpacking.
    ObservableValue<double>& progress() const { return *progress_; }
    int bundleSize() const { return toInt32(asset_->size()); }

    /// Downloads and unpacks it, unless it is here. A failure has a text for the player if there is
    /// something that the player can do.
    Ref<IAsyncResult> startLoading();
    /// Gives the task one of the unpacked files.
    void executeTask(AssetTaskProxy& proxy);

private:
    class Unpacking;

    /// Its presence says that this version is here, whole.
    File marker() const;
    File folder() const;
    /// Only there while it is unpacked.
    File archive() const;

    void unpack(const std::shared_ptr<const Bytes>& bytes);
    /// What other versions have left.
    void removeOld() const;
    void unpackFiles(const std::shared_ptr<Unpacking>& unpacking);
    void finish(std::exception_ptr error);
    void fail(const Value& error);

    Ref<BundleAsset> asset_;
    const std::string root_;
    Ref<IAssetTasksFabric> tasks_;
    Ref<text::ITextStorage> texts_;
    Ref<ILogger> logger_;

    Ref<ReleasebleTrigger> loaded_ = make<ReleasebleTrigger>(false);
    Ref<ObservableValue<double>> progress_ = make<ObservableValue<double>>();
    Ref<PromiseResult> running_;
};

}  // namespace model
