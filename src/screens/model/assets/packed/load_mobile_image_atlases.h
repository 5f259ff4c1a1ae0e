#pragma once

#include <string>
#include <vector>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "platform/core/context.h"
#include "screens/model/display/display_data.h"
#include "services/model/assets/packed/packed_images.h"

namespace model {

/// When an atlas of loose pictures is there.
class ImagesProvider final : public Enum<ImagesProvider> {
public:
    static Constant PERMANENT, SECONDARY, LAZY, QUEST_CHAPTER;
    using Enum::Enum;
};
/// Always.
inline ImagesProvider::Constant ImagesProvider::PERMANENT = define("");
/// Always where there is room, otherwise while it is used.
inline ImagesProvider::Constant ImagesProvider::SECONDARY = define("secondary");
/// While it is used and for a while after.
inline ImagesProvider::Constant ImagesProvider::LAZY = define("lazy");
/// From the first visit at home to the end of a chapter of the story.
inline ImagesProvider::Constant ImagesProvider::QUEST_CHAPTER = define("questChapter");

/// An atlas of loose pictures, as the file "images.xml" beside the atlases describes it.
class GroupAsset final : public assets::AssetItem {
public:
    GroupAsset(assets::IAssetsContainer& container, XmlElement& element);

    ImagesProvider* const provider;
    /// The names of its pictures, without ".png".
    const std::vector<std::string> images;
    /// In milliseconds.
    const int countdown;
    const std::string chapter;
};

class GroupsAssetsList final : public assets::AssetStorage<GroupAsset> {
public:
    GroupsAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Group") {}
};

/// Told by whoever runs the quests.
class IQuestChapters : public virtual Object {
public:
    /// True while the player has a quest of that chapter.
    virtual Ref<ITrigger> current(const std::string& chapter) = 0;
};

/// Reads which pictures are packed, and loads the atlases that are to be there from the start.
class LoadMobileImageAtlases final : public Command {
public:
    explicit LoadMobileImageAtlases(Inject in);
    void execute() override;

private:
    Ref<IPackedImagesResource> produceResource(const GroupAsset& group) const;

    Injector& injector_;
    Ref<display::IDisplayDataRequest> request_;
    Ref<IGameAssets> loader_;
    Ref<assets::AssetEnvironmentRoot> root_;
    Ref<PackedImagesCache> cache_;
};

/// For builds whose loose pictures are packed; they also take `MobileAssets` for `IAssets`.
class PackedImagesCacheConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        map<PackedImagesCache>().toSingleton();
        command<display::NtfRequestDisplayData, LoadMobileImageAtlases>();
    }
};

}  // namespace model
