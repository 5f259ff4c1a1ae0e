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

/// What a screen has to show. It also ends when the player leaves the screen: what is still to come
/// would wait for his return, and the next screen's lessons with it.
class Greetings final : public IAsyncQueueTask, public ISuspended {
public:
    explicit Greetings(Ref<IAsyncQueueTask> tasks) : tasks_(std::move(tasks)) {}

    void start(const Ref<ISuspended>& done) override {
        done_ = done;
        tasks_->start(done);
    }
    int priority() const override { return tasks_->priority(); }
    std::string toString() const override { return tasks_->toString(); }

    void release() override {
        tasks_->destroy();
        if (done_) std::exchange(done_, nullptr)->release();
    }

private:
    const Ref<IAsyncQueueTask> tasks_;
    Ref<ISuspended> done_;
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

/// Lets nothing happen on a screen before the clouds have gone, and then greets the player with what
/// the modules have to show. The tutorial waits until all of that is over, or the player goes
/// elsewhere.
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
        queue_->register_(make<AsyncQueueTaskFromTrigger>(0, notTrue(clouds_->clearStatus())));
        if (!welcomed_->completed()->triggerValue()) return;
        const Ref<ISuspended> tutorialWaits = tutorial_->suspend(this);
        const auto request = make<TasksRequest>(screen_);
        uncaught::guard([&] { requestTasks_->call(*request); });
        const Ref<IAsyncQueueTask> greetings(hold(make<Greetings>(request->getTask())));
        queue_->register_(make<AsyncTaskWithTask>(greetings, tutorialWaits));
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
