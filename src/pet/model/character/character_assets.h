#pragma once

#include <string>
#include <vector>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "screens/model/displayImage/image.h"

namespace model::character {

/// A body that the pet has for a part of the story. A "%s" in the names of its pictures stands for
/// its colour.
class CharacterFormAsset final : public assets::AssetItem {
public:
    CharacterFormAsset(assets::IAssetsContainer& container, XmlElement& element);

    std::string getAtlas(const std::string& colour) const;
    Ref<displayImage::IImage> bannerLogo() const;
    Ref<displayImage::IImage> getEvenWindowIcon(const std::string& colour) const;
    Ref<displayImage::IImage> getNotifyIcon(const std::string& colour) const;

    /// Together they hold its animations, each of them once.
    const std::vector<std::string> skeletonList;
    /// Its size on the scene.
    const double scale;

private:
    Ref<displayImage::IImage> picture(const std::string& pattern, const std::string& colour) const;

    const std::string atlas_;
    const std::string bannerIcon_;
    const std::string evenWindowIcon_;
    const std::string notifyIcon_;
};
using IForm = CharacterFormAsset;

class CharacterFormAssetsList final : public assets::AssetStorage<CharacterFormAsset> {
public:
    CharacterFormAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Form") {}
};

class CharacterColorAsset final : public assets::AssetItem {
public:
    CharacterColorAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element), enabled(getFirstBool("enabled", false)) {}

    /// Every player has it from the beginning.
    const bool enabled;
};

class CharacterColorAssetsList final : public assets::AssetStorage<CharacterColorAsset> {
public:
    CharacterColorAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Color") {}
};

}  // namespace model::character
