#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "services/model/assets/assets_group.h"
#include "services/model/data/asset_storage_provider.h"
#include "services/model/data/static_data.h"

namespace model {

/// Loads the data files and texts of a module. A module has one such command, bound to
/// `NtfRequestStaticData`, that only says what they are:
///
///     class LoadVideoData final : public LoadStaticDataAbstract {
///     public:
///         using LoadStaticDataAbstract::LoadStaticDataAbstract;
///
///     protected:
///         void prepareGroup(AssetsGroup&) override {
///             appendXMLStorage<VideoAssetsList>(assets().xmlDataFile("video.xml"));
///             appendTextLibrary("text/%s/video.xml");
///         }
///     };
class LoadStaticDataAbstract : public Command {
public:
    explicit LoadStaticDataAbstract(Inject in);
    void execute() final;

protected:
    /// May also add resources to the group that `complete` needs.
    virtual void prepareGroup(AssetsGroup& group) = 0;
    /// Everything has loaded, and the parsers can be asked for.
    virtual void complete(AssetsGroup&) {}

    /// Everybody can have a `Parser`, made of the container and the root of the file. Several may
    /// read one file.
    template <class Parser>
    void appendXMLStorage(const AssetsResource& file) {
        appendFile(file.url, [this, file](const Ref<XmlElement>& document) {
            request_->mapStaticData<Parser>(
                make<AssetStoragePovider<Parser>>(root_, file.url, document));
        });
    }
    /// The "%s" of the path stands for the language.
    void appendTextLibrary(const std::string& path);

    IAssets& assets() const { return loader_->assets(); }
    Injector& injector() const { return injector_; }

private:
    using Register = std::function<void(const Ref<XmlElement>& document)>;

    void appendFile(const std::string& path, Register parser);
    void registerParsers();

    Injector& injector_;
    Ref<IStaticDataRequest> request_;
    Ref<assets::AssetEnvironmentRoot> root_;
    Ref<IGameAssets> loader_;
    Ref<ISuspended> loading_;
    Ref<AssetsGroup> group_;
    std::vector<std::pair<std::string, Register>> parsers_;
};

}  // namespace model
