#pragma once

#include "player/model/profile/profile.h"
#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/view/windows/window_roles.h"
#include "story/model/quests/quest.h"
#include "story/view/questsEvents/quest_reward_effects.h"
#include "ui/events_window.h"
#include "utils/flags/conditional_object_value.h"

namespace view::questsEvents {

/// One quest: how far its chapter is, and its tasks or why it has to wait. The big button takes the
/// player to the first task that he can do or, when all are done, hands the quest in.
class EventsWindowView final : public virtual IWindow, public IWindowWithFlags {
public:
    /// `dialog` can be heard again from here, and may be null. `seen` remembers what the player has
    /// been shown of this quest.
    EventsWindowView(Inject in, Ref<ui::events_window> clip, Ref<model::quests::IQuest> quest,
                     Ref<model::diary::IDialog> dialog, Ref<model::settings::ISettingsIO> seen);
    void init() override;

    const Ref<model::quests::IQuest>& quest() const { return quest_; }

    DisplayObject* windowRoot() override { return clip_->clip(); }
    ObservableValue<Value>& windowResult() override { return *result_; }
    Ref<ISet> windowFlags() override { return flags_; }
    void destroyWindow() override { destroy(); }

protected:
    void onDestroy() override;

private:
    void showChapter();
    void showUnlock();
    void showLock();
    void showTasks();
    void showWhetherDone();

    void confirm();
    void leadToTask();
    void handIn();
    void celebrate(double progressBefore);
    void playDialog();
    void completeAsDeveloper();
    /// What follows the end of a quest waits until the window has left.
    void keepScreenWaiting();

    Injector& injector_;
    const Ref<ui::events_window> clip_;
    const Ref<model::quests::IQuest> quest_;
    const Ref<model::diary::IDialog> dialog_;
    const Ref<model::settings::ISettingsIO> seen_;
    Ref<model::profile::IProfile> profile_;
    Ref<model::display::IAsyncScreenTasksQueue> screenTasks_;
    Ref<Clock> clock_;
    Ref<model::sound::ISoundSystem> sound_;

    const Ref<ISet> flags_;
    const Ref<SuspendedObjectValue> result_ = make<SuspendedObjectValue>(Value());
    const Ref<Trigger> handingIn_ = make<Trigger>();
    Ref<CommonRewards> nuts_;
    Ref<IAsyncQueueTask> celebration_;
};

}  // namespace view::questsEvents
