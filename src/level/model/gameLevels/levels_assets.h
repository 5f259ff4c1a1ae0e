#pragma once

#include <array>
#include <map>
#include <optional>
#include <string>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"

namespace model::gameLevels {

/// A `Level` element of levels.xml. Its name is its index. All but `enabled` is said for each class
/// of players apart.
class LevelInfoAsset final : public assets::AssetItem {
public:
    LevelInfoAsset(assets::IAssetsContainer& container, XmlElement& element);

    bool enabled() const { return enabled_; }

    struct Options {
        bool displayHard = false;
        /// None is one below that of the level before.
        std::optional<int> initialRank;
        int powerupRankBonus = 3;
        int maxRank = 3;
        /// For each rank.
        std::array<int, 4> attemptsMult = {1, 1, 1, 1};
    };
    Options options(const std::string& playerClass) const;

private:
    bool enabled_;
    std::map<std::string, Options> options_;
};

/// A `Sequence` element: levels that are played one after another.
class LevelsSequenceAsset final : public assets::AssetItem {
public:
    LevelsSequenceAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          levelsRoot_(getFirst("levelsRoot")),
          levels_(getAssetsList<LevelInfoAsset>("Level")) {}

    /// The folder of their files.
    const std::string& levelsRoot() const { return levelsRoot_; }
    const std::vector<Ref<LevelInfoAsset>>& levelsList() const { return levels_; }
    /// Null when there is none.
    Ref<LevelInfoAsset> findLevel(int index) const;

private:
    std::string levelsRoot_;
    std::vector<Ref<LevelInfoAsset>> levels_;
};

class LevelsSequenceAssetsList final : public assets::AssetStorage<LevelsSequenceAsset> {
public:
    LevelsSequenceAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Sequence") {}
};

}  // namespace model::gameLevels
