/*
 * Keeps the lists of running and of closed quests, in all and by category. The closed list mirrors
 * the player's table: each change of the table refreshes a set of paths and the triggers handed
 * out, while the lists of quests grow by the completed signal and shrink in reopen. The running
 * list follows the active status of the quests put into it, and asks the closed list first when a
 * quest is looked up.
 */
#include "story/model/quests/quests_list.h"

#include "story/model/quests/recorded_quest.h"
#include "utils/trigger/trigger_handler.h"

namespace model::quests {

QuestsByCategory::QuestsByCategory() {
    // Each category gets its list now, even an empty one, because the lookups with at() throw for
    // a missing key.
    for (const QuestCategoryType* each : QuestCategoryType::getList()) {
        byCategory_[each] = make<ViewedArrayList>();
    }
}

void QuestsByCategory::append(const Ref<IQuest>& quest) {
    all_->addItem(quest);
    byCategory_.at(quest->category())->addItem(quest);
}

void QuestsByCategory::remove(const Ref<IQuest>& quest) {
    for (const auto& list : {all_, byCategory_.at(quest->category())}) {
        // A quest that isn't in the list is passed over, so removing it twice, or before it was
        // added, does no harm.
        if (list->getItemIndex(quest) >= 0) list->removeItem(quest);
    }
}

ClosedQuestsList::ClosedQuestsList(Inject in) : storage_(in), assets_(in), completed_(in) {}

void ClosedQuestsList::init() {
    // The paths come first, so that isClosed answers correctly to listeners and to quests made
    // from here on.
    readTable();
    for (const Ref<IQuest>& each : closedQuests()) append(each);

    completed_->add(this, [this](IQuest& quest) { append(make<CompletedQuest>(quest.asset())); });
    storage_->proxy().list<Row>()->collectionChanged().add(this, [this] { readTable(); });
}

void ClosedQuestsList::readTable() {
    paths_.clear();
    for (const Ref<Row>& row : storage_->proxy().list<Row>().items()) paths_.insert(row->quest_id);

    // Triggers are held weakly, and those that nobody holds any more are dropped here.
    std::erase_if(triggers_, [](const auto& each) { return !each.second; });
    // Listeners ask for more triggers meanwhile, and one that fails must not keep a goal from the
    // others.
    for (const auto& [path, trigger] : std::vector(triggers_)) {
        // A trigger may have ended since the sweep, through a listener of an earlier one.
        if (Trigger* followed = trigger.get()) {
            uncaught::guard(
                [followed, closed = paths_.contains(path)] { followed->setTriggerValue(closed); });
        }
    }
}

bool ClosedQuestsList::isClosed(const Ref<QuestAsset>& quest) const {
    return paths_.contains(quest->questLocationPath());
}

Ref<ITrigger> ClosedQuestsList::closedQuestsTrigger(const Ref<QuestAsset>& quest) {
    // It starts with the present state, so its holder needn't wait for the next change of the
    // table.
    const auto trigger = make<Trigger>(isClosed(quest));
    triggers_.emplace_back(quest->questLocationPath(), trigger);
    return trigger;
}

std::vector<Ref<IQuest>> ClosedQuestsList::closedQuests() const {
    std::vector<Ref<IQuest>> quests;
    for (const Ref<Row>& row : storage_->proxy().list<Row>().items()) {
        // A row whose quest is no longer in the data files is skipped and stays in the table.
        if (const auto asset = assets_->getQuestFromAssetLocationPath(row->quest_id, true)) {
            quests.push_back(make<CompletedQuest>(asset));
        }
    }
    return quests;
}

void ClosedQuestsList::reopen(const std::vector<Ref<QuestAsset>>& quests) {
    for (const Ref<QuestAsset>& quest : quests) {
        const std::string path = quest->questLocationPath();
        // All rows with this path go, as a single one left behind would keep the quest closed.
        for (const Ref<Row>& row : storage_->proxy().select<Row>(
                 [&](const Row& each) { return each.quest_id == path; })) {
            storage_->proxy().remove(row);
        }
        for (const Ref<IQuest>& each : questsList().items()) {
            if (each->asset() == quest) remove(each);
        }
    }
}

Ref<IQuest> QuestsList::getQuest(const Ref<QuestAsset>& asset) const {
    // The closed list wins over a quest that still runs. The result is made anew for each call, so
    // compare quests by asset or name and not by pointer.
    if (closed_->isClosed(asset)) return make<CompletedQuest>(asset);
    for (const Ref<IQuest>& each : quests()) {
        if (each->name() == asset->name()) return each;
    }
    return nullptr;
}

Ref<ISuspended> QuestsList::put(const Ref<IQuest>& quest) {
    // The handler holds both the list and the quest, so neither can end before it.
    return make<TriggerHandler>(quest->activeStatus(), [list = Ref(this), quest](bool active) {
        if (active) {
            list->append(quest);
        } else {
            list->remove(quest);
        }
    });
}

}  // namespace model::quests
