#pragma once

#include <string>

#include "datafiles/assets/xml/asset_item.h"
#include "match3/level/level_asset.h"

namespace match3 {

/// A level's file. What it says becomes a `LevelAsset`; the document is let go.
///
///     const auto file = root.read<LevelFile>("levels_10/level_0001.xml", *document, "level_0001");
class LevelFile final : public assets::AssetItem {
public:
    /// A level that is to be played is refused unless it can be; a draft may lack anything.
    enum class Purpose : uint8_t { PLAY, DRAFT };

    LevelFile(assets::IAssetsContainer& container, XmlElement& document, std::string levelId,
              Purpose purpose = Purpose::PLAY);

    const Ref<LevelAsset>& level() const { return level_; }

private:
    void readGenerator();
    void readRows();

    Ref<LevelAsset> level_ = make<LevelAsset>();
};

}  // namespace match3
