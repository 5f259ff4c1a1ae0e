#pragma once

#include <functional>
#include <string>

#include "datafiles/assets/xml/platform_connection_type.h"
#include "services/model/assets/resource_item.h"
#include "services/model/displayAnimation/assets/animation_atlas_map.h"

namespace model {

class GameAssets;

/// Where everything lies below the resource root: short names go in, paths come out. Builds for
/// other devices have rules of their own.
class Assets : public virtual Object {
public:
    explicit Assets(Inject in);

    /// "levels.xml"
    AssetsResource xmlDataFile(const std::string& name) const;
    /// The same for files that differ by platform.
    AssetsResource xmlPlatformDataFile(const std::string& name) const;
    /// The description of a layout.
    AssetsResource controllerFile(const std::string& name) const;

    /// The whole path of a loose picture: "common/coin.png". Paths and addresses stay as they are.
    std::string imageFileSource(const std::string& name) const;
    /// Asks for a loose picture, in the background.
    Ref<IImageResource> imageFile(GameAssets& loader, const std::string& name) const;
    /// The same for a request that `adjust` changes first: it may be optional.
    virtual Ref<IImageResource> imageFileMap(
        GameAssets& loader, const std::string& name,
        const std::function<ResourceParam(const ResourceParam&)>& adjust) const;

    /// The atlases of the screens.
    virtual AssetsResource atlasPicture(const std::string& name) const;
    virtual AssetsResource atlasXml(const std::string& name) const;
    /// Loose pictures that were packed after all.
    virtual AssetsResource imagesAtlasXml(const std::string& name) const;
    virtual AssetsResource imagesAtlasImage(const std::string& name) const;
    virtual AssetsResource imagesAtlasData(const std::string& name) const;

    AssetsResource fontFile(const std::string& name) const;
    virtual AssetsResource sound(const std::string& group, const std::string& name) const;

    /// Skeletons have a file each and share atlases.
    virtual AssetsResource characterSkeleton(const std::string& name) const;
    virtual AssetsResource characterAtlas(const std::string& name) const;
    virtual AssetsResource characterAtlasData(const std::string& name) const;
    virtual AssetsResource decorSkeleton(const std::string& name) const;
    virtual AssetsResource decorAtlas(const std::string& name) const;
    virtual AssetsResource decorAtlasData(const std::string& name) const;

protected:
    /// How pictures of atlases are stored, and where; each for the atlas of that name.
    virtual std::string atlasExt(const std::string& name) const;
    virtual std::string atlasRoot(const std::string& name) const;
    virtual int atlasScaleFactor(const std::string& name) const;
    /// What a device adds to the folder: "_android".
    virtual std::string getImagesPostfixOf(const std::string& kind, const std::string& name) const;

    int scaleFactor() const { return 1; }

private:
    std::string characterAtlasName(const std::string& name) const;
    std::string characterAtlasFile(const std::string& name) const;
    std::string decorAtlasFile(const std::string& name) const;
    std::string decorAtlasName(const std::string& name) const;
    std::string platformPostfix() const;

    Ref<assets::PlatformConnectionType> platform_;
    Later<displayAnimation::CharacterAnimationAtlasMapAssetsList> characterAtlases_;
    Later<displayAnimation::DecorAnimationAtlasMapAssetsList> decorAtlases_;
};
using IAssets = Assets;

/// On the desktop atlases are ordinary pictures.
class DesktopAssets final : public Assets {
public:
    using Assets::Assets;

protected:
    std::string atlasExt(const std::string&) const override { return "png"; }
};

}  // namespace model
