#pragma once

#include <vector>

#include "platform/controls/list.h"
#include "platform/core/random.h"
#include "screens/view/windows/window_roles.h"
#include "story/model/questTasks/quest_task.h"
#include "story/model/quests/quests_list.h"
#include "story/model/questsNotify/quests_notify.h"
#include "tutorial/model/tutorialTip/tutorial_tip.h"
#include "ui/window_achievement_item.h"
#include "ui/window_achievements.h"

namespace view::achievements {

/// The step of an achievement that the player works at, or whose reward waits. Null when it is all
/// done.
Ref<model::questTasks::IQuestTask> currentStepOf(const model::quests::IQuest& achievement);
bool hasRewardReady(const model::quests::IQuest& achievement);

/// The card of an achievement: its picture, how far its step is and what that pays. A tap has it
/// explained.
class AchievementItemView final : public ListRow {
public:
    explicit AchievementItemView(Inject in)
        : clip_(ui::window_achievement_item::create(in.injector())),
          badges_(in),
          viewed_(in),
          tips_(in) {}
    void init() override;

    model::quests::IQuest* questItem() const { return data().object<model::quests::IQuest>(); }
    void setData(const Value& data) override;

private:
    void show(model::quests::IQuest& quest);
    void explain(const model::quests::IQuest& quest);

    const Ref<ui::window_achievement_item> clip_;
    Ref<model::questsNotify::IQuestsNotify> badges_;
    Ref<model::questsNotify::NtfQuestViewed> viewed_;
    Ref<model::tutorialTip::ITutorialTip> tips_;
};

/// A band across the screen with a card for each achievement.
class AchievementsWindowView final : public LayoutWindow,
                                     public IWindowWithFlags,
                                     public IWindowWithButtonBack,
                                     public IWindowWithPresentationEffect {
public:
    AchievementsWindowView(Injector& injector, const Ref<ui::window_achievements>& clip);
    void init() override;

    void setQuestItems(const std::vector<Ref<model::quests::IQuest>>& quests);

    Ref<ISet> windowFlags() override { return flags_; }
    bool backButtonClicked() override { return false; }
    Ref<IRectangleFitFromRatio> showEffect() override;

private:
    Injector& injector_;
    const Ref<ui::window_achievements> clip_;
    const Ref<ISet> flags_;
};

/// Keeps the cards in order: those whose reward waits, the other running ones, the closed ones.
class AchievementsWindowMediator final : public Mediator {
public:
    explicit AchievementsWindowMediator(Inject in)
        : view_(in), running_(in), closed_(in), questClosed_(in), taskClosed_(in) {}
    void init() override;

private:
    void sort();

    Ref<AchievementsWindowView> view_;
    Ref<model::quests::IQuestsList> running_;
    Ref<model::quests::IClosedQuestsList> closed_;
    Ref<model::quests::NtfQuestClosed> questClosed_;
    Ref<model::questTasks::NtfQuestTaskClosed> taskClosed_;
    /// Those that there were when the window opened.
    std::vector<Ref<model::quests::IQuest>> quests_;
};

}  // namespace view::achievements
