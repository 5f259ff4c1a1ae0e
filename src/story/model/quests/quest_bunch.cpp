/*
 * Turns the quest assets of a bunch that aren't closed yet into live quests, which share one
 * trigger of the bunch's rules. A chain makes the first open quest and waits for it to close
 * before the next, while a group makes all open ones in init.
 */
#include "story/model/quests/quest_bunch.h"

#include "story/model/quests/live_quest.h"
#include "utils/trigger/on_triggered.h"

namespace model::quests {

QuestBunch::QuestBunch(Inject in, Ref<QuestBunchAsset> asset, Ref<settings::ISettingsIO> settings)
    : injector_(in.injector()),
      closed_(in),
      asset_(std::move(asset)),
      settings_(std::move(settings)) {}

std::vector<Ref<QuestAsset>> QuestBunch::openQuests() const {
    std::vector<Ref<QuestAsset>> open = asset_->quests->list();
    std::erase_if(open, [this](const Ref<QuestAsset>& each) { return closed_->isClosed(each); });
    return open;
}

Ref<IQuest> QuestBunch::createQuest(const Ref<QuestAsset>& quest) {
    const Ref<IQuest> live = injector_.create<LiveQuest>(quest, settings_, rulesHold());
    quests_.push_back(live);
    return live;
}

Ref<ITrigger> QuestBunch::rulesHold() {
    if (!rules_) rules_ = hold(asset_->rules->createInstance());
    return rules_->active();
}

void QuestBunch::onDestroy() {
    // The member is emptied first, so the loop keeps its own list whatever a quest does to the
    // bunch while it ends.
    for (const Ref<IQuest>& each : std::exchange(quests_, {})) each->destroy();
}

void Chain::advance() {
    const std::vector<Ref<QuestAsset>> open = openQuests();
    if (open.empty()) return;
    // The closed list must already have the quest when its trigger fires, or open.front() would be
    // the same quest again. With a, b and c open, closing a leaves b in front.
    onTriggered(this, createQuest(open.front())->closedStatus(), [this] { advance(); });
}

void Group::init() {
    for (const Ref<QuestAsset>& each : openQuests()) createQuest(each);
}

}  // namespace model::quests
