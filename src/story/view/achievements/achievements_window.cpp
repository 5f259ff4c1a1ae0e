/*
 * Fills the achievements window and decides what counts as the current step of an achievement and
 * when its reward is ready. The mediator gathers running and closed achievements, drops the hidden
 * ones, sorts them and hands the list to the view, whose rows are cards that draw one quest each.
 * When a listed quest or one of its tasks is closed, the list is sorted and set again, which
 * brings the cards up to date. The button shares `hasRewardReady`, so both agree on when there is
 * something to collect.
 */
#include "story/view/achievements/achievements_window.h"

#include <algorithm>
#include <tuple>

#include "rewards/model/rewards/reward_item.h"
#include "screens/utils/geom/rectangle_effects.h"
#include "screens/view/profile/profile_progress_view.h"
#include "story/model/diary/dialog_assets.h"
#include "story/model/quests/live_quest.h"
#include "story/model/quests/quest_assets.h"
#include "utils/functional/ease.h"
#include "utils/text/format.h"

namespace view::achievements {

using model::quests::IQuest;
using model::quests::QuestCategoryType;

// Null means that there is no step to show: the achievement is closed, has no unclosed task left,
// or the task has no live object yet. `hasInstance` has to be asked before `taskInstance`.
Ref<model::questTasks::IQuestTask> currentStepOf(const IQuest& achievement) {
    if (achievement.closedStatus()->triggerValue()) return nullptr;
    const auto step = achievement.lastUncomplitedUnclosedTask();
    return step && step->hasInstance() ? step->taskInstance() : nullptr;
}

// Looks at the current step alone. A closed achievement has none and therefore never has a reward
// ready.
bool hasRewardReady(const IQuest& achievement) {
    const auto step = currentStepOf(achievement);
    return step && step->completed() && !step->closedStatus()->triggerValue();
}

// ---- A card.

void AchievementItemView::init() {
    ListRow::init();
    addChild(clip_->clip());
    const auto& ornaments = clip_->decor()->children();
    for (const auto& each : ornaments)
        each->setVisible(Random::shared().below(static_cast<int>(ornaments.size())) == 0);
    clip_->quest_item_button()->clicked.add(this, [this] {
        if (questItem()) explain(*questItem());
    });
}

void AchievementItemView::setData(const Value& data) {
    ListRow::setData(data);
    // A row can be without a quest, and then keeps its look until it is given one.
    if (questItem()) show(*questItem());
}

void AchievementItemView::show(IQuest& quest) {
    clip_->quest_icon()->setSource(quest.asset()->icon + ".png");
    clip_->title_text()->setLocalizableText(quest.title());
    viewed_->call(quest);
    clip_->notify_icon()->setVisible(badges_->isMarker(&quest));

    // The step decides between two looks: with one, the card shows progress and reward; without,
    // the completed mark.
    const auto step = currentStepOf(quest);
    clip_->completed_icon()->setVisible(!step);
    clip_->progress_text()->setVisible(step != nullptr);
    clip_->rewardRepresent()->setVisible(step != nullptr);
    clip_->rewardGroup()->setVisible(hasRewardReady(quest));
    // The progress and reward texts are hidden by now, so leaving them unset does no harm, and the
    // code below may use `step` freely.
    if (!step) return;

    // Progress can run past the goal, so 12 of 10 is shown as "10/10".
    clip_->progress_text()->setText(
        format("%d/%d", std::min(step->progress(), step->progressTotal()), step->progressTotal()));
    // The amount is worked out in the context of closing this quest, and only the special currency
    // is shown; other rewards of the step do not appear on the card.
    const int crystals = step->rewards()->getCoinsChange(
        model::profile::Currency::SPECIAL, make<model::quests::QuestCloseEventContext>(quest));
    clip_->rewardAmount()->setText(std::to_string(crystals));
}

// A closed achievement tells its closing dialog, an open one its information. Either may be
// missing, and the tap then does nothing.
void AchievementItemView::explain(const IQuest& quest) {
    const auto dialog =
        quest.closedStatus()->triggerValue() ? quest.completeDialog() : quest.informationDialog();
    if (dialog && dialog->dialogAsset()) tips_->tell(*dialog->dialogAsset());
}

// ---- The window.

AchievementsWindowView::AchievementsWindowView(Injector& injector,
                                               const Ref<ui::window_achievements>& clip)
    : LayoutWindow(clip),
      injector_(injector),
      clip_(clip),
      flags_(make<Set>(classOf<IProfileProgressView>())) {}

void AchievementsWindowView::init() {
    // The injector makes the rows, so that each card gets its own services. The lambda refers to
    // the injector itself and not to the window.
    clip_->scroll_container()->setRowMaker(
        [&injector = injector_] { return injector.create<AchievementItemView>(); });
}

void AchievementsWindowView::setQuestItems(const std::vector<Ref<IQuest>>& quests) {
    clip_->scroll_container()->setItems(
        make<ArrayList>(std::vector<Value>(quests.begin(), quests.end())));
}

Ref<IRectangleFitFromRatio> AchievementsWindowView::showEffect() {
    return ShiftRectangle::FromTopToBottom(easing::easeOutBack, easing::easeOut);
}

// The list is gathered once. An achievement closed while the window is open stays in it and only
// moves, whereas one that starts meanwhile is not added.
void AchievementsWindowMediator::init() {
    quests_ = running_->questsByCategory(QuestCategoryType::ACHIEVEMENT).items();
    std::ranges::copy(closed_->questsByCategory(QuestCategoryType::ACHIEVEMENT).items(),
                      std::back_inserter(quests_));
    std::erase_if(quests_, [](const Ref<IQuest>& each) { return each->asset()->hidden; });
    sort();

    const auto sortIfListed = [this](const std::string& quest) {
        // The notices are sent for quests of every category, so those that are not in the list are
        // ignored.
        if (std::ranges::any_of(quests_, [&](const auto& each) { return each->name() == quest; }))
            sort();
    };
    questClosed_->add(this, [=](IQuest& quest) { sortIfListed(quest.name()); });
    taskClosed_->add(
        this, [=](model::questTasks::IQuestTask& task) { sortIfListed(task.parentQiestId()); });
}

// False sorts before true, so open achievements come before closed ones, and among the open those
// with a reward ready come first; the record's index settles the rest. An achievement with index 3
// and a waiting reward gives (false, false, 3) and stands before index 1 without one, (false,
// true, 1). A closed one with index 0 gives (true, true, 0) and comes last.
void AchievementsWindowMediator::sort() {
    std::ranges::stable_sort(quests_, {}, [](const Ref<IQuest>& each) {
        return std::tuple(each->closedStatus()->triggerValue(), !hasRewardReady(*each),
                          each->asset()->index);
    });
    view_->setQuestItems(quests_);
}

}  // namespace view::achievements
