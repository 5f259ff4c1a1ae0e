#pragma once

#include <map>

#include "events/model/questsTimedChain/timed_quests.h"
#include "home/view/questsTimedChain/timed_quest_progress_place_view.h"
#include "screens/view/application/application_view.h"
#include "screens/view/effects/presentation.h"
#include "services/model/settings/local_settings.h"
#include "ui/quest_timed_panel.h"
#include "ui/quest_timed_task_reward.h"

// The strip at the right edge that tells how far a timed quest is.

namespace view::questsTimedChain {

using model::questsTimedChain::ITimedQuest;

/// What the player works on stands on the table, as far as he has got with it. What he has done
/// since he saw it last happens before his eyes.
class ProgressPlace final : public virtual Object {
public:
    /// `seen` remembers how far that was.
    ProgressPlace(Ref<ITimedQuest> quest, Container* place, Ref<Clock> clock,
                  Ref<model::settings::ISettingsIO> seen);
    void init() override;

    /// The player sees it from now on.
    void switchProgress();

private:
    void show(int progress);

    const Ref<ITimedQuest> quest_;
    Container* const place_;
    const Ref<Clock> clock_;
    const Ref<model::settings::ISettingsIO> seen_;
    Ref<model::displayImage::IImageHandle> picture_;
};

/// A task with its reward, which is ticked off before the player's eyes.
class QuestTimedTaskRewardView final : public LayoutGroup {
public:
    /// He sees it while `visible` is true; `seen` remembers that he has.
    QuestTimedTaskRewardView(Inject in, Ref<model::questTasks::IQuestTask> task,
                             Ref<ITrigger> visible, Ref<model::settings::ISettingsIO> seen);
    void init() override;

private:
    void show(model::displayImage::IImage& picture);
    void showDone(bool atOnce);

    const Ref<ui::quest_timed_task_reward> clip_;
    const Ref<model::questTasks::IQuestTask> task_;
    const Ref<ITrigger> doneInSight_;
    const Ref<model::settings::ISettingsIO> seen_;
    Ref<Clock> clock_;
    const Ref<model::displayImage::IImage> opened_;
    Ref<model::displayImage::IImageHandle> picture_;
};

/// The panel of one quest. It slides in and out with `visible`, and `corner`, where its table
/// stands, is empty meanwhile.
class QuestTimedChainView final : public ISuspended {
public:
    QuestTimedChainView(Inject in, Container* place, Container* corner, Ref<ITimedQuest> quest,
                        Ref<ITrigger> visible, Ref<model::settings::ISettingsIO> seen);
    void init() override;
    void release() override { destroy(); }

protected:
    void onDestroy() override;

private:
    void fadeCorner(double alpha);

    Injector& injector_;
    const Ref<ui::quest_timed_panel> clip_;
    Container* const place_;
    const Weak<Container> corner_;
    const Ref<ITimedQuest> quest_;
    const Ref<ITrigger> visible_;
    const Ref<model::settings::ISettingsIO> seen_;
    Ref<Clock> clock_;
    Ref<ProgressPlace> progress_;
};

/// Has a panel for each quest that runs. The player sees it before a level, beside the quest's own
/// window, and whenever somebody asks for it.
class TimedQuestProgressPlaceMediator final : public Mediator {
public:
    explicit TimedQuestProgressPlaceMediator(Inject in);
    void init() override;

protected:
    void onDestroy() override;

private:
    void add(ITimedQuest& quest);
    void remove(ITimedQuest& quest);
    Ref<ITrigger> visible(const Ref<ITimedQuest>& quest) const;

    Injector& injector_;
    Ref<ITimedQuestProgressPlaceView> view_;
    Ref<model::questsTimedChain::ITimedQuestsList> quests_;
    Ref<model::questsTimedChain::ITimedQuestPanel> requested_;
    Ref<IApplicationView> application_;
    Ref<model::settings::ILocalSettings> seen_;
    std::map<const ITimedQuest*, Ref<QuestTimedChainView>> panels_;
};

}  // namespace view::questsTimedChain
