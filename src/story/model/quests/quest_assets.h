#pragma once

#include <map>
#include <string>
#include <vector>

#include "datafiles/model/rules/rule_assets.h"
#include "datafiles/model/script/script_assets.h"
#include "story/model/questTasks/quest_task_asset.h"
#include "story/model/quests/quest.h"
#include "story/model/questsChapters/chapter_assets.h"
#include "story/model/questsGoals/goal_assets.h"

namespace model::inventory {
class InventoryItemAsset;
}
namespace model::location {
class LocationAsset;
}

namespace model::quests {

class IQuestBunchFactory;
class IQuestDisplay;
class QuestBunchAsset;

/// A `quest` of quests.xml.
class QuestAsset : public assets::AssetItem {
public:
    QuestAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// "bunch/quest": what the player's data knows it by.
    std::string questLocationPath() const { return bunchName + '/' + name(); }
    /// The one before it in its bunch, or null.
    Ref<QuestAsset> previousQuest() const;
    /// Null when it names none.
    Ref<QuestAsset> parentQuest() const;
    /// Where the things fly that its tasks drop.
    std::string dropTarget() const;

    /// `NoImage` for those that it doesn't name.
    Ref<displayImage::IImage> image() const;
    Ref<displayImage::IImage> typeIcon() const;
    Ref<displayImage::IImage> specialImage() const;
    Ref<text::ITextItem> questTitle() const { return textOf("quest_title"); }
    Ref<text::ITextItem> questDescription() const { return textOf("quest_description"); }
    Ref<text::ITextItem> questHint() const { return textOf("quest_hint"); }

    const std::string bunchName;
    QuestCategoryType* const category;
    /// Null when it belongs to none.
    const Ref<questsChapters::QuestChapterAsset> chapter;
    /// Its place in the list of achievements.
    const int index;
    /// Nothing drops on the home screen when its tasks are done.
    const bool hidden;
    const Ref<IQuestDisplay> display;
    const std::string icon;
    const std::string owner;

    /// It starts when these hold, and those of its bunch.
    const Ref<rules::RuleAssetsList> rules;
    const Ref<questTasks::QuestTaskAssetsList> tasks;
    /// It closes by itself when its tasks are done.
    const bool autoclose;
    const int commonCoinsReward;
    const Ref<rewards::IRewardItem> rewards;
    /// Those on "start" and on "close" are run.
    const Ref<script::ScriptAssetsList> scripts;

    /// Reached while it runs, and once it is closed.
    const std::vector<Ref<questsGoals::QuestsGoalsAsset>> requestGoal, completeGoal;
    const std::vector<Ref<questsGoals::SetVariableAsset>> setVariables;

    /// Cut scenes; each may be null.
    const Ref<diary::IDialog> startDialog, informationDialog, completeDialog;

    /// The animations that the pet plays in turn while it runs.
    const std::vector<std::string> forcedCharacterState;
    /// Where its end takes place, or null.
    const Ref<location::LocationAsset> navigateBeforeComplete;
    /// The item that would unlock it, or null, and what one is worth. No quest is sold so far.
    const Ref<inventory::InventoryItemAsset> unlockInventoryItem;
    const int unlockUnitsPerItem;

private:
    Ref<text::ITextItem> textOf(std::string_view key) const;

    const std::string parentQuest_;
    const std::string typeIcon_;
    const std::string collectionIcon_;
};

/// Makes the records of a category whose quests have more to say. The container gives it under the
/// name of the category.
class IQuestRecords : public virtual Object {
public:
    virtual Ref<QuestAsset> createAsset(assets::IAssetsContainer& container,
                                        XmlElement& element) const = 0;
};

class QuestAssetsList final : public assets::AssetStorage<QuestAsset> {
public:
    QuestAssetsList(assets::IAssetsContainer& container, XmlElement& bunch);
};

/// A `questBunch`: quests that run one after another, or side by side.
class QuestBunchAsset : public assets::AssetItem {
public:
    QuestBunchAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// What is shown while its next quests are still to come.
    Ref<displayImage::IImage> futureBanner() const;

    /// Its kind.
    const Ref<IQuestBunchFactory> factory;
    const Ref<rules::RuleAssetsList> rules;
    const Ref<QuestAssetsList> quests;

private:
    const std::string futureBanner_;
};

/// All bunches of quests.xml, and the ways to find something in them. What isn't there is an error;
/// asked for `safe`, it is null and a warning.
class QuestBunchAssetsList final : public assets::AssetStorage<QuestBunchAsset> {
public:
    QuestBunchAssetsList(assets::IAssetsContainer& container, XmlElement& document);

    /// In the order of the file.
    const std::vector<Ref<QuestAsset>>& questsList() const { return quests_; }

    Ref<QuestAsset> getQuestFromName(const std::string& name, bool safe = false) const;
    Ref<QuestAsset> getQuestFromAssetLocationPath(const std::string& path, bool safe = false) const;
    Ref<QuestAsset> getQuestByTask(const questTasks::QuestTaskAsset& task) const {
        return getQuestFromName(task.questName);
    }
    Ref<questTasks::QuestTaskAsset> getQuestTaskAssetFromAssetLocationPath(const std::string& path,
                                                                           bool safe = false) const;
    /// By its name, or by the path of one of its quests.
    Ref<QuestBunchAsset> getBunchFromAssetLocationPath(const std::string& key,
                                                       bool safe = false) const;
    Ref<QuestBunchAsset> getQuestButchFromQuest(const QuestAsset& quest) const {
        return getAsset(quest.bunchName);
    }

private:
    template <class Record>
    using Index = std::map<std::string, Ref<Record>>;

    void bindVariables(const QuestAsset& quest);
    void index(const Ref<QuestBunchAsset>& bunch, const Ref<QuestAsset>& quest);
    template <class Record>
    Ref<Record> lookUp(const Index<Record>& in, const std::string& key, bool safe,
                       const char* asker) const;

    std::vector<Ref<QuestAsset>> quests_;
    /// The bunch that sets each variable.
    std::map<std::string, std::string> setters_;
    Index<QuestBunchAsset> bunchByKey_;
    Index<QuestAsset> questByName_;
    Index<QuestAsset> questByPath_;
    Index<questTasks::QuestTaskAsset> taskByPath_;
};

}  // namespace model::quests
