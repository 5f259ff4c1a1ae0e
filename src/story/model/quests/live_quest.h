#pragma once

#include <vector>

#include "services/model/journal/event_context.h"
#include "story/model/quests/home_queue.h"
#include "story/model/quests/quests_list.h"
#include "story/model/quests/recorded_quest.h"

namespace model::quests {

class QuestScenes;

/// Why the player got something: he has closed a quest.
class QuestCloseEventContext final : public journal::IEventContext {
public:
    explicit QuestCloseEventContext(const IQuest& quest)
        : IEventContext("quest_close", {{"quest", quest.fullName()}}) {}
};

/// A quest whose turn it is. It starts as soon as it may, and from then on runs whatever its rules
/// say, also after a restart.
///
/// All that it and its tasks remember is one JSON value, under its path in the store of its bunch;
/// the close takes that away.
class LiveQuest : public RecordedQuest {
public:
    /// `mayStart` is what its bunch says.
    LiveQuest(Inject in, Ref<QuestAsset> asset, Ref<settings::ISettingsIO> settings,
              Ref<ITrigger> mayStart);
    void init() override;

    bool display() const override;
    Ref<ITrigger> activeStatus() const final { return active_; }
    Ref<ITrigger> allTasksComplted() const final { return allTasksCompleted_; }
    Ref<ITrigger> completedStatus() const final { return closed_; }
    Ref<ITrigger> closedStatus() const final { return closed_; }
    std::vector<Ref<questTasks::IQuestTask>> tasks() const final { return tasks_; }
    Ref<questTasks::QuestTaskAsset> lastUncomplitedUnclosedTask() const final;
    Ref<IAsyncResult> close(bool force) override;

    /// Closes it when its tasks are done, without the player, who may be anywhere: he finds at home
    /// what there is to see.
    void closeByItself();
    /// Ends it without a close: nobody is paid, and how far it was is forgotten. It is kept for a
    /// quest that may be opened again.
    void giveUp(bool forget = true);

protected:
    void onDestroy() override { endTasks(); }

private:
    void start();
    void run();
    /// The pet does as the quest says, for as long as it runs.
    void forcePet();
    void followTasks();
    void tellStart();

    void closeNow();
    void pay();
    void payChapter();
    /// Ends a quest that was closed, here or on another device.
    void finish();
    void endTasks();
    void runScripts(std::string_view on, const script::EventContext& context);

    Injector& injector_;
    Ref<dataStorage::IDataStorage> storage_;
    Ref<IQuestsList> list_;
    Ref<IClosedQuestsList> closedQuests_;
    Ref<HomeQueue> queue_;
    Ref<QuestScenes> scenes_;
    Ref<NtfQuestActivated> questActivated_;
    Ref<NtfQuestCompleted> questCompleted_;
    Ref<NtfQuestClosed> questClosed_;

    const Ref<settings::ISettingsIO> settings_;
    const Ref<settings::ISettingsIO> state_;
    const Ref<ITrigger> mayStart_;
    std::vector<Ref<questTasks::IQuestTask>> tasks_;
    Ref<ISuspended> forcedPet_;
    bool closing_ = false;
    const Ref<Trigger> active_ = make<Trigger>();
    const Ref<Trigger> allTasksCompleted_ = make<Trigger>();
    const Ref<Trigger> closed_ = make<Trigger>();
};

}  // namespace model::quests
