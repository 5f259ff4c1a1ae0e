/*
 * Decides when a quest gets a badge and when it loses it. Notices about started, viewed and closed
 * quests and about completed tasks each run a small command, which passes the quest to the one
 * shared `QuestsNotify`. That object picks the badge group from the quest's category and keeps the
 * quest's name in it. Because names can outlast the quests they belong to, a sweep made with the
 * profile's services compares them with the quests that run.
 */
#include "story/model/questsNotify/quests_notify.h"

#include <algorithm>

#include "services/model/profile/profile_services.h"
#include "story/model/quests/quest_assets.h"
#include "story/model/quests/quests_list.h"

namespace model::questsNotify {
namespace {

using quests::IQuest;
using quests::QuestCategoryType;

/// Gives a quest that has started its badge. An achievement runs for months, so its start is no
/// news unless a task is done already.
class AddNotifyOfStart final : public Command {
public:
    explicit AddNotifyOfStart(Inject in) : quest_(in), badges_(in) {}

    void execute() override {
        if (quest_->category() != QuestCategoryType::ACHIEVEMENT ||
            std::ranges::any_of(quest_->tasks(), &questTasks::IQuestTask::completed)) {
            badges_->markQuest(quest_);
        }
    }

private:
    Ref<IQuest> quest_;
    Ref<IQuestsNotify> badges_;
};

// A completed task knows its quest only by id, so the id is turned into a record and the record
// into the running quest. `markQuest` accepts null, so this needs no check of its own.
class AddQuestNotify final : public Command {
public:
    explicit AddQuestNotify(Inject in) : task_(in), bunches_(in), quests_(in), badges_(in) {}

    void execute() override {
        badges_->markQuest(quests_->getQuest(bunches_->getQuestFromName(task_->parentQiestId())));
    }

private:
    Ref<questTasks::IQuestTask> task_;
    Ref<quests::QuestBunchAssetsList> bunches_;
    Ref<quests::IQuestsList> quests_;
    Ref<IQuestsNotify> badges_;
};

class MakeQuestViewed final : public Command {
public:
    explicit MakeQuestViewed(Inject in) : quest_(in), badges_(in) {}
    void execute() override { badges_->questViewed(quest_); }

private:
    Ref<IQuest> quest_;
    Ref<IQuestsNotify> badges_;
};

// Limits the removal of a badge on closing to event quests. A quest of another category that is
// closed without being viewed keeps its badge until the next sweep.
class IsEventQuest final : public Guard {
public:
    explicit IsEventQuest(Inject in) : quest_(in) {}
    bool approve() override { return quest_->category() == QuestCategoryType::EVENT; }

private:
    Ref<IQuest> quest_;
};

/// Takes away the badges of quests that no longer run. It is made after the last bunch: only then
/// is it known which quests do.
class StaleBadgesSweep final : public virtual Object {
public:
    explicit StaleBadgesSweep(Inject in) : quests_(in), badges_(in) {}
    // The work is done in `init`, so creating the object is enough and nobody has to call it.
    void init() override { badges_->keepOnly(quests_->quests()); }

private:
    Ref<quests::IQuestsList> quests_;
    Ref<IQuestsNotify> badges_;
};

// Asks for the sweep as a service of the profile, which ties it to the loading of a profile
// instead of the start of the game.
class InitQuestsNotify final : public Command {
public:
    explicit InitQuestsNotify(Inject in) : request_(in) {}
    void execute() override { request_->mapSingleton<StaleBadgesSweep>(true); }

private:
    Ref<profile::IProfileServicesRequest> request_;
};

}  // namespace

// The strings name the groups in the player's data, so renaming one would part it from the badges
// already kept under it.
QuestsNotify::QuestsNotify(Inject in)
    : quests_(make<gameNotify::NotifyGroup>(in, "quests")),
      achievement_(make<gameNotify::NotifyGroup>(in, "achievements")),
      events_(make<gameNotify::NotifyGroup>(in, "events")),
      timedEvents_(make<gameNotify::NotifyGroup>(in, "timed_events")) {}

// Covers null and every category without a badge in one answer: both end in a null group, which
// callers have to check before use.
QuestsNotify::Group QuestsNotify::groupOf(const Ref<IQuest>& quest) const {
    const QuestCategoryType* category = quest ? quest->category() : nullptr;
    if (category == QuestCategoryType::COLLECTION) return quests_;
    if (category == QuestCategoryType::ACHIEVEMENT) return achievement_;
    if (category == QuestCategoryType::EVENT) return events_;
    if (category == QuestCategoryType::TIMED_EVENT) return timedEvents_;
    return nullptr;
}

bool QuestsNotify::isMarker(const Ref<IQuest>& quest) const {
    const Group group = groupOf(quest);
    return group && group->hasNotify(quest->name());
}

void QuestsNotify::markQuest(const Ref<IQuest>& quest) {
    const Group group = groupOf(quest);
    // The group is checked first because it is null for a null quest, which makes
    // `quest->display()` legal. A quest that has its badge already is not added twice, for example
    // when two of its tasks are completed in a row.
    if (group && quest->display() && !isMarker(quest)) group->addNotify(quest->name());
}

void QuestsNotify::questViewed(const Ref<IQuest>& quest) {
    // `isMarker` is true only for a real quest with a group, so neither the quest nor the result
    // of `groupOf` needs another null check. The order of the two conditions must stay.
    if (isMarker(quest) && quest->display()) groupOf(quest)->recieveNotify(quest->name());
}

// Unlike `questViewed`, this starts from the stored names, as a quest that has ended may have no
// object left to ask.
void QuestsNotify::keepOnly(const std::vector<Ref<IQuest>>& running) {
    for (const Group& group : {quests_, achievement_, events_, timedEvents_}) {
        for (const std::string& name : group->names()) {
            const bool runs = std::ranges::any_of(running, [&](const Ref<IQuest>& quest) {
                // The name alone is not enough: a badge also goes if the quest of that name now
                // belongs to another group.
                return quest->name() == name && groupOf(quest) == group;
            });
            if (!runs) group->recieveNotify(name);
        }
    }
}

void QuestNotifyConfig::configure() {
    map<IQuestsNotify>().toSingleton();
    command<NtfQuestViewed, MakeQuestViewed>();
    command<quests::NtfQuestActivated, AddNotifyOfStart>();
    // Closing is treated as viewing, but the guard lets only event quests through.
    command<quests::NtfQuestClosed, MakeQuestViewed, IsEventQuest>();
    command<questTasks::NtfQuestTaskCompleted, AddQuestNotify>();
    command<profile::NtfRequestProfileServices, InitQuestsNotify>();
}

}  // namespace model::questsNotify
