/*
 * Connects the achievements to the rest of the game through notices. A completed task passes two
 * guards and starts an effect that waits for the home screen, takes its turn in the queue of
 * screen tasks and then drops a picture. The request notice, sent by the button when no reward
 * waits, opens the window. The mediators are bound to their views here as well.
 */
#include "story/view/achievements/achievements_config.h"

#include "rewards/model/drop/drop.h"
#include "screens/controller/show_confirm_window.h"
#include "screens/model/displayImage/just_image.h"
#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "story/model/quests/quest_assets.h"
#include "story/view/achievements/achievements_button.h"
#include "story/view/achievements/achievements_window.h"

namespace view::achievements {
namespace {

using model::quests::QuestCategoryType;
using model::questTasks::IQuestTask;

/// A guard that asks about the quest of the task that a signal carries.
class QuestOfTaskGuard : public Guard {
public:
    // The quest is looked up while the guard is constructed, so a guard that derives from this one
    // only has to test `quest_` in `approve`. The task must come from the notice that is being
    // handled.
    explicit QuestOfTaskGuard(Inject in)
        : quest_(in.get<model::quests::QuestBunchAssetsList>()->getQuestFromName(
              in.get<IQuestTask>()->parentQiestId())) {}

protected:
    const Ref<model::quests::QuestAsset> quest_;
};

// Achievements alone have a button for the picture to fly to, so tasks of other quests stop here.
class IsAchievementQuestTask final : public QuestOfTaskGuard {
public:
    using QuestOfTaskGuard::QuestOfTaskGuard;
    bool approve() override { return quest_->category == QuestCategoryType::ACHIEVEMENT; }
};

// Hidden achievements are left out of the window too, so their progress is not given away by a
// picture.
class IsNotHiddenQuestTask final : public QuestOfTaskGuard {
public:
    using QuestOfTaskGuard::QuestOfTaskGuard;
    bool approve() override { return !quest_->hidden; }
};

/// Once the player is at home, the achievement's picture is shown and flies to the cup.
class ShowAchievementDropEffect final : public Command, public IAsyncQueueTask {
public:
    // Only the id of the quest is kept from the task, since the effect may run long after the
    // notice is over.
    explicit ShowAchievementDropEffect(Inject in)
        : quest_(in.get<IQuestTask>()->parentQiestId()),
          atHome_(in.get<IActiveScreenTriggerFabric>()->getTrigger("home")),
          screenTasks_(in),
          loader_(in),
          drop_(in) {}

    void execute() override {
        // The queue ends with the game, and so does the wait.
        onTriggered(screenTasks_.get(), atHome_,
                    [self = Ref(this)] { self->screenTasks_->register_(self); });
    }

    int priority() const override { return 200; }
    // The queue is held until `done` is released, so each path through here has to release it in
    // the end.
    void start(const Ref<ISuspended>& done) override {
        // The player may have left home again while the task stood in the queue. The picture is
        // then skipped, not put off.
        if (!atHome_->triggerValue()) return done->release();
        // The picture file carries the id of the quest: "explorer" would load "explorer.png". The
        // category name is the group by which the button recognises its picture.
        const auto picture = make<model::drop::DropSourceInfo>(
            make<model::displayImage::JustImage>(loader_, quest_ + ".png"), quest_,
            /*importan=*/true, QuestCategoryType::ACHIEVEMENT->name());
        drop_->displayDropWindow(nullptr, {picture})
            ->windowResult()
            ->handle(this, [this, done](const Value&, const Value&) {
                // The window's result comes before the picture has landed, so the queue is kept
                // waiting another 1500 ms for the flight.
                Timers::once(this, FLIGHT_MS, [done] { done->release(); });
            });
    }

private:
    static constexpr double FLIGHT_MS = 1500;

    const std::string quest_;
    const Ref<ITrigger> atHome_;
    Later<model::display::IAsyncScreenTasksQueue> screenTasks_;
    Ref<model::IGameAssets> loader_;
    Later<model::drop::IDrop> drop_;
};

// Only the making of the window is specific to achievements; the base class does the rest of the
// command.
class ShowAchievementsListWindow final : public controller::ShowConfirmWindow {
public:
    explicit ShowAchievementsListWindow(Inject in) : ShowConfirmWindow(in) {}

private:
    Ref<IWindow> createWindow(const Ref<ClipBinding>&, AssetsGroup&) override {
        return make<AchievementsWindowView>(injector(),
                                            ui::window_achievements::create(injector()));
    }
};

}  // namespace

void AchievementsConfig::configure() {
    // Both guards have to approve before the effect is created, so an achievement that is hidden
    // shows no picture.
    command<model::questTasks::NtfQuestTaskCompleted, ShowAchievementDropEffect,
            IsAchievementQuestTask, IsNotHiddenQuestTask>();
    command<NtfRequestAchievementsWindow, ShowAchievementsListWindow>();
    mediator<model::panelNotifies::IPanelNotifiesListView, PanelNotifyAchievementsMediator>();
    mediator<AchievementsWindowView, AchievementsWindowMediator>();
}

}  // namespace view::achievements
