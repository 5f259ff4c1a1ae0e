#pragma once

#include <vector>

#include "services/model/settings/settings_io.h"
#include "story/model/quests/quest_assets.h"
#include "story/model/quests/quests_list.h"

namespace model::quests {

/// The quests of one bunch, for one player. Its kind decides whose turn it is; a quest starts in
/// its turn once the bunch's rules and its own hold. The container gives bunches by their names.
class QuestBunch : public virtual Object {
public:
    QuestBunch(Inject in, Ref<QuestBunchAsset> asset, Ref<settings::ISettingsIO> settings);

    Ref<displayImage::IImage> futureBanner() const { return asset_->futureBanner(); }

protected:
    /// Those that aren't closed, in the order of the file.
    std::vector<Ref<QuestAsset>> openQuests() const;
    /// Makes a quest whose turn has come. It lives as long as the bunch.
    Ref<IQuest> createQuest(const Ref<QuestAsset>& quest);
    /// True while those of the bunch hold.
    Ref<ITrigger> rulesHold();

    void onDestroy() override;

private:
    Injector& injector_;
    Ref<IClosedQuestsList> closed_;
    const Ref<QuestBunchAsset> asset_;
    const Ref<settings::ISettingsIO> settings_;
    Ref<rules::IRules> rules_;
    std::vector<Ref<IQuest>> quests_;
};
using IQuestBunch = QuestBunch;

/// "chain": one quest after another.
class Chain final : public QuestBunch {
public:
    using QuestBunch::QuestBunch;
    void init() override { advance(); }

private:
    void advance();
};

/// "group": all quests side by side.
class Group final : public QuestBunch {
public:
    using QuestBunch::QuestBunch;
    void init() override;
};

/// A kind of bunch. The container gives each under the `category` that the quest file says.
class IQuestBunchFactory : public virtual Object {
public:
    virtual Ref<QuestBunchAsset> createAsset(assets::IAssetsContainer& container,
                                             XmlElement& element) const = 0;
    virtual Ref<IQuestBunch> produce(const Ref<QuestBunchAsset>& asset,
                                     const Ref<settings::ISettingsIO>& settings) const = 0;
};

template <class Bunch, class Asset = QuestBunchAsset>
class BunchFactory final : public IQuestBunchFactory {
public:
    Ref<QuestBunchAsset> createAsset(assets::IAssetsContainer& container,
                                     XmlElement& element) const override {
        return make<Asset>(container, element);
    }
    Ref<IQuestBunch> produce(const Ref<QuestBunchAsset>& asset,
                             const Ref<settings::ISettingsIO>& settings) const override {
        return asset->env().injector().create<Bunch>(cast<Asset>(asset), settings);
    }
};
using ChainFactory = BunchFactory<Chain>;
using GroupFactory = BunchFactory<Group>;

}  // namespace model::quests
