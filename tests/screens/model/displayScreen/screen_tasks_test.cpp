/*
 * Checks the queue that runs tasks one at a time on a screen, and the greeting that fills it when
 * a screen is entered. Tasks write words into story_, so the expected string shows both which ran
 * and in what order. A task keeps the queue busy until it releases the ISuspended given to
 * start(), and several tests hold on to that object to freeze the queue in the middle. Others
 * travel between screens and wait until the clouds have gone, since greetings depend on both.
 */
#include "screens/model/displayScreen/screen_tasks.h"

#include "home/view/home/home_view.h"
#include "home/view/home/start_logo_view.h"
#include "rewards/model/offersDaily/daily.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "screens/model/tutorial/tutorial.h"
#include "screens/view/screen/screen_working_status.h"
#include "screens/view/stand_ins.h"
#include "services/model/questsGoals/quest_goal.h"

namespace model::displayScreen {
namespace {

using display::IAsyncScreenTasksQueue;

// Task and factory in one: produce() returns the object itself, so one instance fits wherever
// either is expected. Whatever work does, it has to release done or throw, or the queue stays
// busy.
struct Task final : IAsyncQueueTask, IAsyncQueueTaskFactory {
    using Work = std::function<void(const Ref<ISuspended>& done)>;
    Task(int urgency, Work what) : order(urgency), work(std::move(what)) {}
    void start(const Ref<ISuspended>& done) override { work(done); }
    int priority() const override { return order; }
    Ref<IAsyncQueueTask> produce() override { return this; }
    int order;
    Work work;
};

class ScreenTasksTest : public ScreensTest {
protected:
    // Records whether clouds covered the screen when it ran, and releases at once so the next task
    // can follow immediately.
    Ref<Task> note(int priority, const std::string& word) {
        return make<Task>(priority, [this, word](const Ref<ISuspended>& done) {
            story_ += word + (isClear() ? " " : " under clouds ");
            done->release();
        });
    }
    // Throws without releasing, so the queue has to move on by itself.
    static Ref<Task> failing() {
        return make<Task>(0, [](const Ref<ISuspended>&) { throw Error("no reward"); });
    }
    // Screens don't greet the player before this goal is dealt with, so tests of greetings call it
    // before they travel.
    void passWelcome() {
        injector().get<questsGoals::IQuestGoal>("game_welcome_screen_offers")->suspend(nullptr);
    }

    std::string story_;
};

TEST_F(ScreenTasksTest, TheMostUrgentComesNextAndNoFailureStopsThem) {
    auto& queue = get<IAsyncScreenTasksQueue>();
    Ref<ISuspended> busy;
    // The queue is idle, so this starts at once despite its high number and holds the others back
    // until busy is released. That lets them be sorted.
    queue.register_(make<Task>(50, [&](const Ref<ISuspended>& done) { busy = done; }));
    for (const auto& each :
         {note(30, "30"), note(-10, "-10"), note(10, "10a"), failing(), note(10, "10b")}) {
        queue.register_(each);
    }
    EXPECT_EQ(story_, "");
    EXPECT_TRUE(queue.statusAsText().starts_with("active="));
    busy->release();
    // Lower numbers go first and equal ones in the order they were registered. The failing task,
    // at 0, had its turn between -10 and 10a and left only an error.
    EXPECT_EQ(story_, "-10 10a 10b 30 ");
    EXPECT_EQ(errors(), Lines{"no reward"});
    EXPECT_FALSE(queue.isWorking()->triggerValue());
    EXPECT_EQ(queue.statusAsText(), "");
}

TEST_F(ScreenTasksTest, NothingBeginsWhileTheGameEnds) {
    auto& queue = get<IAsyncScreenTasksQueue>();
    Ref<ISuspended> brokenOff;
    queue.register_(make<Task>(0, [&](const Ref<ISuspended>& done) { brokenOff = done; }));
    queue.register_(note(0, "next"));
    // The running task may still finish, but after the stop its release no longer starts the next
    // one.
    queue.stop();
    brokenOff->release();
    EXPECT_EQ(story_, "");
}

TEST_F(ScreenTasksTest, AScreenGreetsThePlayerWhenTheCloudsAreGoneAndTheTutorialWaits) {
    // Stands in for the tutorial and lets the test see when it is held back: held turns true while
    // someone suspends it.
    struct Patient final : tutorial::ITutorial, ObservableObject {
        bool active() const override { return false; }
        tutorial::ITutorialLock* currentTutorial() const override { return nullptr; }
        Ref<ISuspended> suspend(Object* owner) override { return held->suspend(owner); }
        const Ref<SuspendedTrigger> held = make<SuspendedTrigger>(true);
    };
    const auto guide = make<Patient>();
    // The old mapping is removed before the new one is made, and both before the first travel, so
    // the greeting meets this tutorial.
    injector().unmap<tutorial::ITutorial>();
    injector().map<tutorial::ITutorial>().toValue(guide);
    // Puts an opening bracket into the story when the tutorial is suspended and a closing one when
    // it is let go.
    guide->held->triggerSignal().add(
        nullptr, [this](ITrigger& held) { story_ += held.triggerValue() ? "( " : ")"; });
    get<NtfRequestScreenEnterTasks>().add(nullptr, [this](TasksRequest& request) {
        // A task can be registered for several screens. "bonus" is for the home screen alone and
        // so is absent from the expected story.
        request.register_<view::HomeView, PlainScreen>(note(30, "gift"));
        request.register_<view::HomeView>(note(0, "bonus"));
        request.register_<PlainScreen>(failing());
        request.register_<PlainScreen>(note(-10, "update"));
    });
    travel();
    wait(3);
    EXPECT_EQ(story_, "") << "not before the story allows it";
    passWelcome();
    travel();
    wait(3);
    // One pair of brackets surrounds the whole greeting. Update at -10 comes first, the failure at
    // 0 is passed over, and gift at 30 ends it. Neither word says "under clouds".
    EXPECT_EQ(story_, "( update gift )");
    EXPECT_EQ(errors(), Lines{"no reward"});
}

TEST_F(ScreenTasksTest, WhoLeavesInTheMiddleOfAGreetingIsGreetedElsewhere) {
    Ref<ISuspended> unfinished;
    get<NtfRequestScreenEnterTasks>().add(nullptr, [&](TasksRequest& request) {
        // unfinished is still empty on the first visit and set on the second, which is how the two
        // greetings differ.
        if (unfinished) return request.register_<PlainScreen>(note(0, "elsewhere"));
        request.register_<PlainScreen>(
            make<Task>(0, [&](const Ref<ISuspended>& done) { unfinished = done; }));
        request.register_<PlainScreen>(note(1, "too late"));
    });
    passWelcome();
    for (int i = 0; i < 2; ++i) {
        travel();
        wait(3);
    }
    // The first screen was left long ago. Letting its task go now must not bring up "too late",
    // which was queued behind it.
    unfinished->release();
    EXPECT_EQ(story_, "elsewhere ");
}

TEST_F(ScreenTasksTest, TheLogoComesOnceInARun) {
    const auto showsLogo = [this] {
        return !windows().selectWindows<view::StartLogoView>().empty();
    };
    get<offersDaily::IDaily>().suspendForDisplay(nullptr);
    passWelcome();
    goHome();
    timeUntil(showsLogo);
    EXPECT_TRUE(isClear());
    get<IAsyncScreenTasksQueue>().register_(note(0, "next"));
    // The logo keeps the queue busy for about 2 seconds, and the task registered meanwhile runs
    // after that.
    EXPECT_NEAR(timeUntil([this] { return !story_.empty(); }), 2, 0.05);
    wait(2);
    goHome();
    // On the second visit the logo isn't seen within 9 seconds.
    EXPECT_GT(timeUntil(showsLogo), 9);
}

TEST_F(ScreenTasksTest, TasksCanWaitForTheirScreenAndLockIt) {
    // Wraps a task so that it enters the queue when a PlainScreen is the active one.
    const auto once = [this](const Ref<Task>& task) {
        return make<OneScreenTask<PlainScreen>>(injector().get<view::IActiveScreenTriggerFabric>(),
                                                injector().get<IAsyncScreenTasksQueue>(), task);
    };
    // Released before its screen comes, this one doesn't run. The next isn't kept by the test and
    // still runs, once in two visits.
    once(note(0, "never"))->release();
    once(note(0, "there"));
    for (int i = 0; i < 2; ++i) {
        travel();
        wait(3);
    }
    EXPECT_EQ(story_, "there ");

    const auto status = injector().get<view::IScreenWorkingStatus>();
    // Checks the lock from inside the task, then throws to show that the lock is opened after a
    // failure too.
    const auto locked = make<Task>(0, [&](const Ref<ISuspended>&) {
        EXPECT_TRUE(status->status()->triggerValue());
        throw Error("stuck");
    });
    get<IAsyncScreenTasksQueue>().register_(make<WorkingScreenTask>(status, locked));
    EXPECT_EQ(errors(), Lines{"stuck"});
    EXPECT_FALSE(status->status()->triggerValue());
}

}  // namespace
}  // namespace model::displayScreen
