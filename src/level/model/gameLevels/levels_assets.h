#pragma once

#include <array>
#include <map>
#include <optional>
#include <string>

#include "board/model/gameLevels/level_id.h"
#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"

namespace model::settings {
class ISettingsIO;
}

namespace model::gameLevels {

class ILevelEnterResource;

/// Makes one kind of what levels cost. The container gives it by the name that a sequence says in
/// `enterResource`.
class ILevelEnterResourceFactory : public virtual Object {
public:
    /// Reads what it needs of the `Sequence` element, if anything.
    virtual Ref<Object> produceAsset(assets::IAssetsContainer&, XmlElement&) { return nullptr; }
    /// What the resource has to remember goes into `settings`.
    virtual Ref<ILevelEnterResource> produceResource(
        const Ref<Object>& asset, const Ref<settings::ISettingsIO>& settings) = 0;
};

/// Reads the `Reward` children of an element. They are in the bank's format, so the bank maps this.
class ILevelRewardsReader : public virtual Object {
public:
    virtual Ref<rewards::IDisplayRewards> read(assets::IAssetsContainer& container,
                                               XmlElement& level) = 0;
};

/// A `Level` element of levels.xml. Its name is its index. Its options are said for each class of
/// players apart.
class LevelInfoAsset final : public assets::AssetItem {
public:
    LevelInfoAsset(assets::IAssetsContainer& container, XmlElement& element);

    bool enabled() const { return enabled_; }
    bool amplitudeSendEvent() const { return amplitudeSendEvent_; }
    /// Null for none.
    const Ref<rewards::IDisplayRewards>& displayRewards() const { return rewards_; }
    /// What the screen of a side sequence plays on coming to this level, and while it waits there.
    const std::string& levelEnterAnimation() const { return enterAnimation_; }
    const std::string& levelIdleAnimation() const { return idleAnimation_; }

    struct Options {
        bool displayHard = false;
        /// Without a value, the rank begins one below that of the level before.
        std::optional<int> initialRank;
        int powerupRankBonus = 3;
        int maxRank = 3;
        /// For each rank.
        std::array<int, 4> attemptsMult = {1, 1, 1, 1};
    };
    Options options(const std::string& playerClass) const;

private:
    bool enabled_;
    bool amplitudeSendEvent_;
    std::string enterAnimation_;
    std::string idleAnimation_;
    Ref<rewards::IDisplayRewards> rewards_;
    std::map<std::string, Options> options_;
};

/// A `Sequence` element: levels that are played one after another.
class LevelsSequenceAsset final : public assets::AssetItem {
public:
    LevelsSequenceAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// The folder of their files.
    const std::string& levelsRoot() const { return levelsRoot_; }
    const std::vector<Ref<LevelInfoAsset>>& levelsList() const { return levels_; }
    /// Null when there is none.
    Ref<LevelInfoAsset> findLevel(int index) const;
    /// A missing one is an error.
    const LevelInfoAsset& getLevel(int index) const;

    /// A new one each time.
    Ref<ILevelEnterResource> createEnterResource(const Ref<settings::ISettingsIO>& settings) const;
    const Ref<Object>& enterResourceAsset() const { return resourceAsset_; }

    // ---- For the screen of a side sequence.

    /// The name of its skeleton, for a pet of that form and colour.
    std::string screenResource(const std::string& form, const std::string& color) const;
    const std::string& enterAnimationMap(int index) const {
        return getLevel(index).levelEnterAnimation();
    }
    const std::string& idleAnimationMap(int index) const {
        return getLevel(index).levelIdleAnimation();
    }

private:
    std::string levelsRoot_;
    Ref<ILevelEnterResourceFactory> resources_;
    Ref<Object> resourceAsset_;
    std::string screenResource_;
    std::vector<Ref<LevelInfoAsset>> levels_;
};

class LevelsSequenceAssetsList final : public assets::AssetStorage<LevelsSequenceAsset> {
public:
    LevelsSequenceAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Sequence") {}
};

}  // namespace model::gameLevels
