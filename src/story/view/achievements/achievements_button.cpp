/*
 * Runs the achievements button of the home screen: whether it is there, whether its badge shows,
 * and what a tap does. `show` reads the running achievements and their badge group afresh and is
 * called at the start and on a change of either. The button also offers itself as the target for
 * pictures that fly to the achievements.
 */
#include "story/view/achievements/achievements_button.h"

#include <algorithm>

#include "story/view/achievements/achievements_window.h"
#include "story/view/quests/ringing_badge.h"

namespace view::achievements {

using model::quests::IQuest;
using model::quests::QuestCategoryType;

PanelNotifyAchievementsMediator::PanelNotifyAchievementsMediator(Inject in)
    : view_(in),
      openWindow_(in),
      targetWanted_(in),
      badges_(in),
      viewed_(in),
      screenTasks_(in),
      clock_(in),
      running_(
          in.get<model::quests::IQuestsList>()->questsByCategory(QuestCategoryType::ACHIEVEMENT)) {}

void PanelNotifyAchievementsMediator::init() {
    swell_ = make<FlyAwayTargetDropAnimation>(view_->achievementsButton());
    hold(make<SuspendedAnimatable>(clock_, swell_));
    hold(quests::ringBadge(*view_->achievementsNotifyIcon(), clock_));

    view_->achievementsButton()->clicked.add(this, [this] { tapped(); });
    targetWanted_->add(this, [this](module::display::flyaway::IFlyAwayTargetRequest& request) {
        // The name must match the one that the drop effect gives its picture, or the picture finds
        // no way to this button.
        if (request.flyAwayDropTargetGroup() == QuestCategoryType::ACHIEVEMENT->name())
            request.register_(this);
    });
    running_->collectionChanged().add(this, [this] { show(); });
    badges_->achievement()->propertyChangedSignal().add(this, [this] { show(); });
    show();
}

void PanelNotifyAchievementsMediator::show() {
    view_->achievementsButtonContainer()->setScale(running_.length() > 0 ? 1 : 0);
    view_->achievementsNotifyIcon()->setVisible(badges_->achievement()->notifyCount() > 0);
}

void PanelNotifyAchievementsMediator::tapped() {
    // A copy is taken because closing an achievement can change the running list while the loop
    // below is going through it.
    const std::vector<Ref<IQuest>> running = running_.items();
    if (std::ranges::none_of(running, [](const auto& each) { return hasRewardReady(*each); }))
        return openWindow_->call();
    for (const Ref<IQuest>& each : running) {
        if (!each->closedStatus()->triggerValue()) collect(*each);
    }
}

// Closes every step that is done but not yet closed, not just the current one. The achievement
// itself is closed afterwards, and only if all its tasks are completed: with two of three done,
// both are closed and the achievement goes on.
void PanelNotifyAchievementsMediator::collect(IQuest& achievement) {
    auto ready = achievement.tasks();
    std::erase_if(ready, [](const auto& step) {
        return !step->completed() || step->closedStatus()->triggerValue();
    });
    // Tells that the quest was viewed, which takes its badge away, and does so only when there is
    // something to collect.
    if (!ready.empty()) viewed_->call(achievement);
    for (const auto& step : ready) step->closeTask(*screenTasks_);
    if (achievement.allTasksComplted()->triggerValue()) achievement.close(false);
}

}  // namespace view::achievements
