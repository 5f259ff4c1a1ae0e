/*
 * Reads quests.xml into records and builds the indexes through which bunches, quests and tasks are
 * found. The base of QuestBunchAssetsList hands the bunches to QuestBunchFactory; a bunch's record
 * reads its own rules and quests, and QuestFactory picks the class of each quest. Once the whole
 * tree stands, the list's constructor fills its maps and checks the variables and names, so a
 * duplicate quest name fails at load. The public getters go through lookUp(), while pictures,
 * texts and related quests are worked out when asked for.
 */
#include "story/model/quests/quest_assets.h"

#include "home/model/location/location_assets.h"
#include "player/model/inventory/inventory_item_asset.h"
#include "rewards/model/rewards/reward_item.h"
#include "story/model/diary/dialog_assets.h"
#include "story/model/quests/named_kind.h"
#include "story/model/quests/quest_bunch.h"
#include "story/model/quests/quest_display.h"
#include "story/model/quests/quest_names.h"
#include "story/model/quests/record_looks.h"
#include "utils/text/format.h"

namespace model::quests {
namespace {

/// The kind of a bunch says what its record is.
class QuestBunchFactory final : public assets::IItemsFabric<QuestBunchAsset> {
public:
    Ref<QuestBunchAsset> createAssetItem(assets::IAssetsContainer& container,
                                         XmlElement& element) const override {
        const std::string* kind = element.attribute("category");
        return kindNamed<IQuestBunchFactory>(container, kind ? *kind : "")
            ->createAsset(container, element);
    }
};

class QuestFactory final : public assets::IItemsFabric<QuestAsset> {
public:
    Ref<QuestAsset> createAssetItem(assets::IAssetsContainer& container,
                                    XmlElement& element) const override {
        const XmlElement* category = element.first("category");
        Injector& injector = container.env().injector();
        // Read from the raw element, as the class must be chosen before there is a record. A quest
        // without a category, or with one that has no IQuestRecords mapped, gets the plain
        // QuestAsset.
        if (category && injector.has<IQuestRecords>(category->text))
            return injector.get<IQuestRecords>(category->text)->createAsset(container, element);
        return make<QuestAsset>(container, element);
    }
};

}  // namespace

// The bunch is still under construction here: its AssetItem base is ready and gives the name, but
// its `quests` are only being read, so nothing in this constructor may use them. An unknown
// `display` is refused by kindNamed(), while one that isn't given counts as "normal".
QuestAsset::QuestAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      bunchName(enclosing<QuestBunchAsset>()->name()),
      category(QuestCategoryType::parse(getFirst("category", "null"))),
      chapter(assetFromStorage<questsChapters::QuestChapterAssetsList>("chapter", nullptr)),
      index(Value(getAttrubute("idx", "0")).toInt()),
      hidden(getFirstBool("hidden", false)),
      display(kindNamed<IQuestDisplay>(*this, getFirst("display", "normal"))),
      icon(getFirst("icon", "")),
      owner(getFirst("owner", "")),
      rules(make<rules::RuleAssetsList>(*this, element)),
      tasks(make<questTasks::QuestTaskAssetsList>(*this, element)),
      autoclose(getFirstBool("autoclose", false)),
      commonCoinsReward(getFirstInt("commonCoinsReward", 0)),
      rewards(make<rewards::RewardItemsAsset>(*this, element)),
      scripts(make<script::ScriptAssetsList>(*this, element)),
      requestGoal(assetsFromStorage<questsGoals::QuestsGoalsAssetsList>("requestGoal")),
      completeGoal(assetsFromStorage<questsGoals::QuestsGoalsAssetsList>("completeGoal")),
      setVariables(getAssetsList<questsGoals::SetVariableAsset>("SetVariable")),
      startDialog(
          diary::CutSceneDialog(getFirstAssetItem<diary::DialogAsset>("StartDialog", nullptr))),
      informationDialog(diary::CutSceneDialog(
          getFirstAssetItem<diary::DialogAsset>("InformationDialog", nullptr))),
      completeDialog(
          diary::CutSceneDialog(getFirstAssetItem<diary::DialogAsset>("CompleteDialog", nullptr))),
      forcedCharacterState(getPropertyList("forcedCharacterState")),
      navigateBeforeComplete(
          assetFromStorage<location::LocationAssetsList>("navigateBeforeComplete", nullptr)),
      unlockInventoryItem(
          assetFromStorage<inventory::InventoryItemAssetsList>("unlockInventoryItem", nullptr)),
      unlockUnitsPerItem(getFirstInt("unlockUnitsPerItem", 0)),
      parentQuest_(getFirst("parentQuest", "")),
      typeIcon_(getFirst("typeIcon", "")),
      collectionIcon_(getFirst("collectionIcon", "")) {}

Ref<QuestAsset> QuestAsset::previousQuest() const {
    const auto* bunch = enclosing<QuestAssetsList>();
    const int place = bunch->getAssetIndex(this);
    // The first quest has place 0 and gives null; the one at place 2 gives the record at place 1.
    return place > 0 ? bunch->list()[place - 1] : nullptr;
}

Ref<QuestAsset> QuestAsset::parentQuest() const {
    if (parentQuest_.empty()) return nullptr;
    // Looked up on each call and not in the constructor, when the indexes don't exist yet. All
    // bunches are searched, and a name that isn't there throws.
    return enclosing<QuestBunchAssetsList>()->getQuestFromName(parentQuest_);
}

std::string QuestAsset::dropTarget() const {
    // Category "event" alone gives "event"; with the owner "cat" it gives "event_cat".
    return owner.empty() ? category->name() : category->name() + '_' + owner;
}

Ref<displayImage::IImage> QuestAsset::image() const {
    return pictureNamed(*this, icon);
}

Ref<displayImage::IImage> QuestAsset::typeIcon() const {
    return pictureNamed(*this, typeIcon_);
}

Ref<displayImage::IImage> QuestAsset::specialImage() const {
    return pictureNamed(*this, collectionIcon_);
}

Ref<text::ITextItem> QuestAsset::textOf(std::string_view key) const {
    return textNamed(*this, key, {bunchName, name()});
}

QuestAssetsList::QuestAssetsList(assets::IAssetsContainer& container, XmlElement& bunch)
    : AssetStorage(container, bunch, "quest", QuestFactory()) {}

// The quests are read while this object is half built: the base, `factory` and `rules` are set by
// then, futureBanner_ isn't. Reordering the fields in the header changes what the quests'
// constructors can rely on.
QuestBunchAsset::QuestBunchAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      factory(kindNamed<IQuestBunchFactory>(*this, getAttrubute("category"))),
      rules(make<rules::RuleAssetsList>(*this, element)),
      quests(make<QuestAssetsList>(*this, element)),
      futureBanner_(getFirst("futureBanner", "")) {}

Ref<displayImage::IImage> QuestBunchAsset::futureBanner() const {
    return pictureNamed(*this, futureBanner_);
}

QuestBunchAssetsList::QuestBunchAssetsList(assets::IAssetsContainer& container,
                                           XmlElement& document)
    : AssetStorage(container, document, "questBunch", QuestBunchFactory()) {
    for (const Ref<QuestBunchAsset>& bunch : list()) {
        // One map takes two sorts of key: a bunch `story` with a quest `first` is found under
        // "story" from here and under "story/first" from index().
        bunchByKey_.emplace(bunch->name(), bunch);
        for (const Ref<QuestAsset>& quest : bunch->quests->list()) {
            index(bunch, quest);
            bindVariables(*quest);
        }
    }
    checkNames(*this, document);
}

void QuestBunchAssetsList::index(const Ref<QuestBunchAsset>& bunch, const Ref<QuestAsset>& quest) {
    // Names must be unique over all bunches, because getQuestFromName() is given no bunch:
    // `a/intro` and `b/intro` have different paths and are refused all the same.
    if (!questByName_.emplace(quest->name(), quest).second) {
        throw DataError(format("Дублирование имени квеста %s", quest->name()));
    }
    quests_.push_back(quest);
    bunchByKey_.emplace(quest->questLocationPath(), bunch);
    questByPath_.emplace(quest->questLocationPath(), quest);
    for (const auto& task : quest->tasks->list()) {
        taskByPath_.emplace(task->questTaskLocationPath(), task);
    }
}

// All quests that set a variable must be in one bunch: only there is it clear which of them has the
// last word.
void QuestBunchAssetsList::bindVariables(const QuestAsset& quest) {
    for (const auto& each : quest.setVariables) {
        // emplace() leaves an existing entry alone and returns it, so `bunch` is the first one
        // that set the variable. If `a` sets `door`, another quest of `a` passes, and one of `b`
        // throws.
        const auto& [variable, bunch] =
            *setters_.emplace(each->variable->name(), quest.bunchName).first;
        if (bunch != quest.bunchName) {
            throw DataError(
                format("Variable %s already in %s but %s", variable, bunch, quest.bunchName));
        }
    }
}

template <class Record>
Ref<Record> QuestBunchAssetsList::lookUp(const Index<Record>& in, const std::string& key, bool safe,
                                         const char* asker) const {
    const auto found = in.find(key);
    if (found != in.end()) return found->second;
    if (!safe) throw NoMatchError(key);
    // `asker` is the name of the public getter, so the warning reads like "getQuestFromName
    // intro".
    env().warn("{0} {1}", {asker, key});
    return nullptr;
}

Ref<QuestAsset> QuestBunchAssetsList::getQuestFromName(const std::string& name, bool safe) const {
    return lookUp(questByName_, name, safe, __func__);
}

Ref<QuestAsset> QuestBunchAssetsList::getQuestFromAssetLocationPath(const std::string& path,
                                                                    bool safe) const {
    return lookUp(questByPath_, path, safe, __func__);
}

Ref<questTasks::QuestTaskAsset> QuestBunchAssetsList::getQuestTaskAssetFromAssetLocationPath(
    const std::string& path, bool safe) const {
    // The key is questTaskLocationPath(), under which LiveQuest also maps the running task.
    return lookUp(taskByPath_, path, safe, __func__);
}

// The path of a task is no key here: index() enters only the quests' paths beside the bunch names.
Ref<QuestBunchAsset> QuestBunchAssetsList::getBunchFromAssetLocationPath(const std::string& key,
                                                                         bool safe) const {
    return lookUp(bunchByKey_, key, safe, __func__);
}

}  // namespace model::quests
