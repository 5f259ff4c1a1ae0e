/*
 * Reads from a data file which textures, fonts and includes belong to each named group, and lets
 * callers look a group up by name. A group's three lists are read once, in its constructor, and
 * after that only handed out.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"

namespace assets {

/// What the atlases of one screen must hold.
class AtlasAsset final : public AssetItem {
public:
    AtlasAsset(IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          texures_(getPropertyList("texture")),
          fonts_(getPropertyList("font")),
          includes_(getPropertyList("include")) {}

    // The reference points into this record, so whoever needs the list for longer than the record
    // lives must copy it.
    const std::vector<std::string>& texures() const { return texures_; }
    const std::vector<std::string>& fonts() const { return fonts_; }
    const std::vector<std::string>& includes() const { return includes_; }

private:
    std::vector<std::string> texures_;
    std::vector<std::string> fonts_;
    std::vector<std::string> includes_;
};

class AtlasesAssetsList final : public AssetStorage<AtlasAsset> {
public:
    AtlasesAssetsList(IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "group") {}

    const Ref<AtlasAsset>& getAtlas(std::string_view name) const { return getAsset(name); }
};

}  // namespace assets
