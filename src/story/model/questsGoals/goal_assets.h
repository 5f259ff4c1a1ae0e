#pragma once

#include <string>
#include <vector>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "datafiles/model/text/text_item.h"
#include "screens/model/displayImage/image.h"
#include "services/model/questsGoals/quest_goal.h"
#include "story/model/questsGoals/quest_variable.h"

namespace model::questsGoals {

/// A `QuestGoal` of quests.xml.
class QuestsGoalsAsset final : public assets::AssetItem {
public:
    QuestsGoalsAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// There is one once the player's profile is loaded.
    Ref<IQuestGoal> getInstance() const { return env().injector().get<IQuestGoal>(name()); }

    /// Whether the player is told when it is reached.
    const bool hasUnlockMessage;
    Ref<text::ITextItem> unlockMessage() const;
    Ref<displayImage::IImage> unlockIcon() const;

private:
    const std::string unlockIcon_;
};

class QuestsGoalsAssetsList final : public assets::AssetStorage<QuestsGoalsAsset> {
public:
    QuestsGoalsAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "QuestGoal") {}
};

/// The goals that a record of any file waits for, read over the record's own element. A "!" before
/// a name wants that goal not to be reached.
class RequestGoalAssetsList final : public assets::AssetItem {
public:
    RequestGoalAssetsList(assets::IAssetsContainer& container, XmlElement& element);

    /// A new trigger: true while all are as they are wanted, so always when there are none.
    Ref<ITrigger> getGoalsStatus() const;

private:
    struct RequestGoalItem {
        Ref<QuestsGoalsAsset> goal;
        bool negated;
    };
    std::vector<RequestGoalItem> items_;
};

/// A `Variable` of quests.xml.
class QuestVariablesAsset final : public assets::AssetItem {
public:
    QuestVariablesAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element), value(getFirst("value")) {}

    /// There is one once the player's profile is loaded.
    Ref<IQuestVariable> getInstance() const { return env().injector().get<IQuestVariable>(name()); }

    /// Until a quest sets another.
    const std::string value;
};

class QuestVariablesAssetsList final : public assets::AssetStorage<QuestVariablesAsset> {
public:
    QuestVariablesAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Variable") {}
};

/// A `SetVariable` of a quest: what holds once it is closed.
class SetVariableAsset final : public assets::AssetItem {
public:
    SetVariableAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          variable(assetFromStorage<QuestVariablesAssetsList>("variable")),
          value(getFirst("value")) {}

    const Ref<QuestVariablesAsset> variable;
    const std::string value;
};

}  // namespace model::questsGoals
