#pragma once

#include <string>

#include "datafiles/model/rules/rule_assets.h"
#include "services/model/settings/settings_io.h"
#include "story/model/questTasks/quest_task.h"

namespace model::questTasks {

class ITaskFactory;

/// A `questTask` of quests.xml, as far as all kinds have it in common.
class QuestTaskAsset : public assets::AssetItem {
public:
    QuestTaskAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// "bunch/quest/task"
    std::string questTaskLocationPath() const { return bunchName + '/' + questName + '/' + name(); }
    virtual int progressTotal() const { return progressTotal_; }
    Ref<text::ITextItem> taskText() const;
    /// `NoImage` for those that it doesn't name.
    Ref<displayImage::IImage> completedIcon() const;
    Ref<displayImage::IImage> rewardIcon() const;

    /// The live task, which keeps its state in `storage`.
    Ref<IQuestTask> createTask(const Ref<settings::ISettingsIO>& storage);
    /// There is one while its quest runs.
    bool hasInstance() const;
    Ref<IQuestTask> taskInstance() const;

    const std::string bunchName;
    const std::string questName;
    const std::string type;
    /// It counts while these hold.
    const Ref<rules::RuleAssetsList> rules;
    const Ref<rewards::IRewardItem> rewards;
    const bool invisible;
    const std::string icon;
    const std::string complitedIconName;
    /// The name of a dialog of the story, or empty.
    const std::string startDialog;
    const bool controlTask;

private:
    const int progressTotal_;
    const std::string rewardIcon_;
};

class QuestTaskAssetsList final : public assets::AssetStorage<QuestTaskAsset> {
public:
    QuestTaskAssetsList(assets::IAssetsContainer& container, XmlElement& quest);

    const Ref<QuestTaskAsset>& getTaskAt(int index) const { return list().at(index); }
};

/// A kind of task. The container gives each under the `type` that the quest file says.
class ITaskFactory : public virtual Object {
public:
    virtual Ref<QuestTaskAsset> createAsset(assets::IAssetsContainer& container,
                                            XmlElement& element) const = 0;
    virtual Ref<IQuestTask> createTask(const Ref<QuestTaskAsset>& asset,
                                       const Ref<settings::ISettingsIO>& storage) const = 0;
};

/// The kind whose tasks are made as `Task(Inject, Ref<Asset>, Ref<ISettingsIO>)`:
///
///     map<ITaskFactory>("reachLevel").toSingleton<TaskFactory<ReachLevelTask, ReachLevelAsset>>();
template <class Task, class Asset = QuestTaskAsset>
class TaskFactory final : public ITaskFactory {
public:
    Ref<QuestTaskAsset> createAsset(assets::IAssetsContainer& container,
                                    XmlElement& element) const override {
        return make<Asset>(container, element);
    }
    Ref<IQuestTask> createTask(const Ref<QuestTaskAsset>& asset,
                               const Ref<settings::ISettingsIO>& storage) const override {
        return asset->env().injector().create<Task>(Ref(static_cast<Asset*>(asset.get())), storage);
    }
};

}  // namespace model::questTasks
