#include "screens/model/displayScreen/screen_enter_tasks.h"

#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/model/display/clounds.h"
#include "screens/model/tutorial/tutorial.h"
#include "services/model/questsGoals/quest_goal.h"
#include "utils/trigger/trigger_listener.h"

namespace model::displayScreen {
namespace {

/// A task whose failure keeps neither the next one waiting nor the tutorial.
class SkippableTask final : public IAsyncQueueTask {
public:
    explicit SkippableTask(Ref<IAsyncQueueTask> task) : task_(std::move(task)) {}

    void start(const Ref<ISuspended>& done) override { display::startOrSkip(*task_, done); }
    int priority() const override { return task_->priority(); }
    std::string toString() const override { return task_->toString(); }

private:
    const Ref<IAsyncQueueTask> task_;
};

/// The player is on a screen of the game proper.
class IsPlayersScreen final : public Guard {
public:
    explicit IsPlayersScreen(Inject in) : screen_(in) {}
    bool approve() override {
        return view::isRealScreen(screen_.get()) && screen_->screenName() != "editor";
    }

private:
    Ref<view::IScreenView> screen_;
};

/// Greets the player on a screen with what the modules have to show, as soon as the clouds have
/// gone. The tutorial waits until all of that is over.
class ScreenWelcomeMessagesMediator final : public Mediator {
public:
    explicit ScreenWelcomeMessagesMediator(Inject in)
        : screen_(in),
          clouds_(in),
          tutorial_(in),
          welcomed_(in.named("game_welcome_screen_offers")),
          queue_(in),
          requestTasks_(in) {}

    void init() override {
        if (!welcomed_->completed()->triggerValue()) return;
        const Ref<ISuspended> tutorialWaits = tutorial_->suspend(this);
        queue_->register_(make<AsyncQueueTaskFromTrigger>(0, notTrue(clouds_->clearStatus())));
        const auto request = make<TasksRequest>(screen_);
        uncaught::guard([&] { requestTasks_->call(*request); });
        queue_->register_(make<AsyncTaskWithTask>(request->getTask(), tutorialWaits));
    }

private:
    Ref<view::IScreenView> screen_;
    Ref<display::IClounds> clouds_;
    Ref<tutorial::ITutorial> tutorial_;
    Ref<questsGoals::IQuestGoal> welcomed_;
    Ref<display::IAsyncScreenTasksQueue> queue_;
    Ref<NtfRequestScreenEnterTasks> requestTasks_;
};

}  // namespace

Ref<IAsyncQueueTask> TasksRequest::getTask() {
    const auto batch = make<AsyncQueue>(0);
    for (const auto& each : std::exchange(tasks_, {})) batch->register_(make<SkippableTask>(each));
    return batch;
}

void DisplayScreenConfig::configure() {
    injector().ensure<NtfRequestScreenEnterTasks>();
    mediator<view::IScreenView, ScreenWelcomeMessagesMediator, IsPlayersScreen>();
}

}  // namespace model::displayScreen
