/*
 * Lets data files send several skeletons to one shared atlas. Items are looked up by the
 * skeleton's name, and the lookup falls back to that name when no other atlas is given. Characters
 * and decor have list types of their own with the same behaviour, which keeps the two maps apart
 * by type.
 */
#pragma once

#include <string>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"

namespace model::displayAnimation {

/// Says which atlas has the pictures of a skeleton.
class AnimationAtlasMapAsset final : public assets::AssetItem {
public:
    AnimationAtlasMapAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element), atlasGroup_(getFirst("atlasGroup")) {}

    const std::string& atlasGroup() const { return atlasGroup_; }

private:
    const std::string atlasGroup_;
};

class AnimationAtlasMapAssetsList : public assets::AssetStorage<AnimationAtlasMapAsset> {
public:
    AnimationAtlasMapAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "item") {}

    /// A skeleton that isn't listed has an atlas of its own name.
    std::string getAtlas(const std::string& skeleton) const {
        // An item with an empty `atlasGroup` counts as not listed, so "cat" then gives "cat".
        // `exists` goes first, so `getAsset` is asked about listed skeletons only.
        const bool listed = exists(skeleton) && !getAsset(skeleton)->atlasGroup().empty();
        return listed ? getAsset(skeleton)->atlasGroup() : skeleton;
    }
};

class CharacterAnimationAtlasMapAssetsList final : public AnimationAtlasMapAssetsList {
public:
    using AnimationAtlasMapAssetsList::AnimationAtlasMapAssetsList;
};
class DecorAnimationAtlasMapAssetsList final : public AnimationAtlasMapAssetsList {
public:
    using AnimationAtlasMapAssetsList::AnimationAtlasMapAssetsList;
};

}  // namespace model::displayAnimation
