/*
 * Reads the task elements of quests and links each record to its live task. The fabric looks up
 * the kind under the element's `type` and lets it build the record; the record later uses the same
 * `type` to have that kind create the task. The path "bunch/quest/task" is also the name under
 * which the injector is asked for the running task, so callers check hasInstance() before
 * taskInstance().
 */
#include "story/model/questTasks/quest_task_asset.h"

#include "rewards/model/rewards/reward_item.h"
#include "story/model/quests/named_kind.h"
#include "story/model/quests/quest_assets.h"
#include "story/model/quests/record_looks.h"

namespace model::questTasks {
namespace {

class TaskOfItsType final : public assets::IItemsFabric<QuestTaskAsset> {
public:
    Ref<QuestTaskAsset> createAssetItem(assets::IAssetsContainer& container,
                                        XmlElement& element) const override {
        const std::string* type = element.attribute("type");
        // A missing and an empty type end alike, with a warning and null, before any kind is
        // looked up.
        if (!type || type->empty()) {
            container.env().warn("No task type");
            return nullptr;
        }
        return quests::kindNamed<ITaskFactory>(container, *type)->createAsset(container, element);
    }
};

}  // namespace

// Must stand inside a quest that stands inside a bunch, as both names come from the enclosing
// records. The fields are set in the order of the header, so `icon` has to stay declared before
// `complitedIconName`, which falls back on it: with an icon "cake" and no "complitedIcon", both
// are "cake".
QuestTaskAsset::QuestTaskAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      bunchName(enclosing<quests::QuestBunchAsset>()->name()),
      questName(enclosing<quests::QuestAsset>()->name()),
      type(getAttrubute("type")),
      rules(make<rules::RuleAssetsList>(*this, element)),
      rewards(make<rewards::RewardItemsAsset>(*this, element)),
      invisible(getFirstBool("invisible", false)),
      icon(getFirst("icon", "")),
      complitedIconName(getFirst("complitedIcon", icon)),
      startDialog(getFirst("startDialog", "")),
      controlTask(getFirstBool("controlTask", false)),
      progressTotal_(getFirstInt("progressTotal", 1)),
      rewardIcon_(getFirst("rewardIcon", "")) {
    if (element.first("Script"))
        env().warn("Script in quest task!!! {0}", {questTaskLocationPath()});
}

Ref<text::ITextItem> QuestTaskAsset::taskText() const {
    return quests::textNamed(*this, "quest_task_text", {bunchName, questName, name()});
}

Ref<displayImage::IImage> QuestTaskAsset::completedIcon() const {
    return quests::pictureNamed(*this, complitedIconName);
}

Ref<displayImage::IImage> QuestTaskAsset::rewardIcon() const {
    return quests::pictureNamed(*this, rewardIcon_);
}

Ref<IQuestTask> QuestTaskAsset::createTask(const Ref<settings::ISettingsIO>& storage) {
    // The factory casts the record to its own asset class without a check, so the record must have
    // been built by the factory of the same `type`.
    return env().injector().get<ITaskFactory>(type)->createTask(this, storage);
}

bool QuestTaskAsset::hasInstance() const {
    return env().injector().has<IQuestTask>(questTaskLocationPath());
}

Ref<IQuestTask> QuestTaskAsset::taskInstance() const {
    return env().injector().get<IQuestTask>(questTaskLocationPath());
}

QuestTaskAssetsList::QuestTaskAssetsList(assets::IAssetsContainer& container, XmlElement& quest)
    : AssetStorage(container, quest, "questTask", TaskOfItsType()) {}

}  // namespace model::questTasks
