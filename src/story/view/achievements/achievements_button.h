#pragma once

#include "home/model/panelNotifies/panel_notifies_list_view.h"
#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/module/display/flyaway/fly_away_item.h"
#include "screens/view/effects/track_effects.h"
#include "story/model/quests/quests_list.h"
#include "story/model/questsNotify/quests_notify.h"

namespace view::achievements {

class NtfRequestAchievementsWindow final : public Notice<> {};

/// The cup at the side of the home screen, there while any achievement runs. A tap collects the
/// rewards that wait or, when none does, opens the window.
class PanelNotifyAchievementsMediator final : public Mediator,
                                              public module::display::flyaway::IFlyAwayTarget {
public:
    explicit PanelNotifyAchievementsMediator(Inject in);
    void init() override;

    DisplayObject* getFlyAwayDisplayObjectTarget(const std::string&) override {
        return view_->achievementsButton();
    }
    void flyAwayItemReceived(const std::string&) override { swell_->enableOnce(); }

private:
    void show();
    void tapped();
    void collect(model::quests::IQuest& achievement);

    Ref<model::panelNotifies::IPanelNotifiesListView> view_;
    Ref<NtfRequestAchievementsWindow> openWindow_;
    Ref<module::display::flyaway::NtfRequestFlyAwayTarget> targetWanted_;
    Ref<model::questsNotify::IQuestsNotify> badges_;
    Ref<model::questsNotify::NtfQuestViewed> viewed_;
    Ref<model::display::IAsyncScreenTasksQueue> screenTasks_;
    Ref<Clock> clock_;
    const ListOf<model::quests::IQuest> running_;
    Ref<FlyAwayTargetDropAnimation> swell_;
};

}  // namespace view::achievements
