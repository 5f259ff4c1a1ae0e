#pragma once

#include "events/model/questsTimedChain/timed_quests.h"
#include "home/model/panelNotifies/panel_notifies.h"
#include "screens/model/gameNotify/notify_group.h"
#include "services/model/settings/local_settings.h"
#include "services/model/settings/typed_settings.h"
#include "services/model/time/time.h"
#include "story/model/quests/recorded_quest.h"
#include "story/model/questsEvents/events_window.h"

// The signs of the timed quests at the side of the home screen.

namespace view::questsTimedChain {

using model::panelNotifies::IPanelNotifyHandle;
using model::panelNotifies::IPanelNotifyView;
using model::questsTimedChain::ITimedGroup;
using model::questsTimedChain::TimedQuestAsset;

/// Stands for a quest that has yet to open. It tells when that will be, and how far its chain is.
class DelayedQuest final : public model::quests::RecordedQuest {
public:
    DelayedQuest(Inject in, const Ref<TimedQuestAsset>& record, Ref<ITimedGroup> group);

    const Ref<model::timers::ITimerView>& delayTimer() const { return delay_; }
    const Ref<ITrigger>& mayOpen() const { return mayOpen_; }

    Ref<model::displayImage::IImage> image() const override { return group_->banner(); }
    Ref<model::quests::IQuestLock> lock() const override { return lock_; }
    bool display() const override { return true; }
    Ref<model::diary::IDialog> startDialog() const override { return nullptr; }
    Ref<model::diary::IDialog> informationDialog() const override { return nullptr; }

    Ref<ITrigger> activeStatus() const override { return StaticTrigger::FALSE; }
    Ref<ITrigger> allTasksComplted() const override { return StaticTrigger::FALSE; }
    Ref<ITrigger> completedStatus() const override { return StaticTrigger::FALSE; }
    Ref<ITrigger> closedStatus() const override { return StaticTrigger::FALSE; }
    std::vector<Ref<model::questTasks::IQuestTask>> tasks() const override { return {}; }
    Ref<model::questTasks::QuestTaskAsset> lastUncomplitedUnclosedTask() const override {
        return nullptr;
    }
    Ref<IAsyncResult> close(bool force) override;

private:
    const Ref<ITimedGroup> group_;
    const Ref<model::timers::ITimerView> delay_;
    const Ref<ITrigger> mayOpen_;
    const Ref<model::quests::IQuestLock> lock_;
};

/// One icon for the quest that runs, with the time that it has left, and one for that which has yet
/// to open.
class TimedQuestNotifyMediator final : public Mediator {
public:
    explicit TimedQuestNotifyMediator(Inject in);
    void init() override;

private:
    class DelayedIcon;

    Injector& injector_;
    Ref<IPanelNotifyView> panel_;
    Ref<model::questsTimedChain::ITimedQuestsList> quests_;
    Ref<model::quests::IQuestsList> running_;
    Ref<model::quests::IClosedQuestsList> closed_;
    Ref<model::questsEvents::IEventsWindow> window_;
    Ref<model::time::IServerTime> clock_;
    /// That a quest has come is told by its banner.
    const Ref<model::gameNotify::INotifyGroupView> noNews_;
};

/// Without the server's time nobody knows how the timed quests stand. If there were any when it was
/// last known, this icon says so, and a tap asks the server.
class TimedQuestOfflineNotifyMediator final : public Mediator {
public:
    explicit TimedQuestOfflineNotifyMediator(Inject in);
    void init() override;

protected:
    void onDestroy() override { show(false); }

private:
    void show(bool visible);
    void askForTime();

    Injector& injector_;
    Ref<IPanelNotifyView> panel_;
    Ref<model::time::IServerTime> clock_;
    const ListOf<model::quests::IQuest> quests_;
    Ref<model::settings::ILocalSettings> settings_;
    const Ref<model::settings::TriggerFromIO> hadQuests_;
    Ref<IPanelNotifyHandle> icon_;
};

}  // namespace view::questsTimedChain
