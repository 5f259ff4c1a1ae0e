/*
 * Runs queues and ready-made tasks whose beginning and end the tests control, and compares one log
 * of what happened. A Task writes its name when started and then either releases its handle at
 * once or parks it in running_, where finish() picks it up. say() makes handles that write a text
 * when released, so the end of a whole queue shows in the same log. expect() also empties the log,
 * which makes each check cover what came after the previous one.
 */
#include "utils/workflow/async_queue.h"

#include "utils/errors.h"
#include "utils/virtual_time.h"

namespace utils {
namespace {

using Texts = std::vector<std::string>;

class AsyncQueueTest : public VirtualTimeTest {
protected:
    /// Writes its name when it starts; it has finished when the test says so, or at once.
    struct Task final : IAsyncQueueTask {
        Task(AsyncQueueTest& test, std::string name, int priority, bool quick)
            : test_(test), name_(std::move(name)), priority_(priority), quick_(quick) {}
        void start(const Ref<ISuspended>& done) override {
            test_.log_.push_back(name_);
            if (quick_) {
                done->release();
                // A second release must not start yet another task or end the queue early.
                done->release();
                // Written after the release has returned: whatever the release itself started
                // stands between the name and this entry.
                test_.log_.push_back("/" + name_);
            } else {
                // Kept by name, so tasks that run at the same time need different names.
                test_.running_[name_] = done;
            }
        }
        int priority() const override { return priority_; }
        std::string toString() const override { return name_; }

        AsyncQueueTest& test_;
        const std::string name_;
        const int priority_;
        const bool quick_;
    };
    Ref<Task> task(const std::string& name, int priority = 0) {
        return make<Task>(*this, name, priority, false);
    }
    Ref<Task> quick(const std::string& name, int priority = 0) {
        return make<Task>(*this, name, priority, true);
    }
    Ref<ISuspended> say(const std::string& text) {
        return make<SuspendedWithCallback>([this, text] { log_.push_back(text); });
    }
    void finish(const std::string& name) {
        const Ref<ISuspended> done = running_.at(name);
        // Taken out before the release, because the release may start the next task, which puts
        // its own handle into the map.
        running_.erase(name);
        done->release();
    }
    void expect(const Texts& log) {
        EXPECT_EQ(log_, log);
        log_.clear();
    }

    Texts log_;
    std::map<std::string, Ref<ISuspended>> running_;
};

TEST_F(AsyncQueueTest, RunsTasksByPriorityAndLateOnesLast) {
    // Names and priorities differ on purpose: 10 has priority 0 and keeps its place before 0,
    // which has the same, while 10b goes last. A task registered after the start goes to the end,
    // even with -100.
    const AsyncQueue::Tasks tasks{task("10"), task("-5", -5), task("10b", 10), task("0")};
    auto queue = make<AsyncQueue>(0, true, tasks);
    queue->completed()->triggerSignal().add(nullptr, [this] { log_.push_back("completed"); });
    queue->start(say("done"));
    EXPECT_THROW(queue->start(nullptr), AlreadyCalled);
    finish("-5");
    queue->register_(task("late", -100));
    // The queue has to live on through the handle of the task that is running.
    queue = nullptr;
    for (const char* each : {"10", "0", "10b", "late"}) finish(each);
    expect({"-5", "10", "0", "10b", "late", "done", "completed"});

    // Without sorting, the given order holds. Each quick task starts the next from within its
    // release, so the closing entries come in reverse.
    const auto unsorted =
        make<AsyncQueue>(0, false, AsyncQueue::Tasks{quick("10", 10), quick("-5", -5), quick("0")});
    EXPECT_EQ(unsorted->toString(), "AsyncQueue(priority=0,10,-5,0)");
    unsorted->start(nullptr);
    EXPECT_TRUE(unsorted->completed()->triggerValue());
    expect({"10", "-5", "0", "/0", "/-5", "/10"});
}

TEST_F(AsyncQueueTest, ComparesTheWholeRangeOfPriorities) {
    // A comparison by subtraction would overflow here: the largest int minus -10 doesn't fit and
    // could turn up negative.
    constexpr int last = std::numeric_limits<int>::max();
    EXPECT_GT(compareAsyncQueueTasks(*task("a", last), *task("b", -10)), 0);
    EXPECT_LT(compareAsyncQueueTasks(*task("a", -last), *task("b", 10)), 0);
    EXPECT_EQ(compareAsyncQueueTasks(*task("a", 1), *task("b", 1)), 0);
}

TEST_F(AsyncQueueTest, NestsAndSurvivesVeryLongChains) {
    const auto inner = make<AsyncQueue>(1, true, AsyncQueue::Tasks{task("b"), quick("c")});
    const auto outer =
        make<AsyncQueue>(0, true, AsyncQueue::Tasks{quick("a"), inner, quick("d", 2)});
    // A queue can be a task of another. It waits at b; finishing b runs c, whose release ends the
    // inner queue and starts d before c gets to write its own end.
    outer->start(nullptr);
    expect({"a", "b", "/a"});
    finish("b");
    expect({"c", "d", "/d", "/c"});

    const auto longQueue = make<AsyncQueue>(0);
    // Tasks that are done at once must not each add to the call stack, which a chain this long
    // would exhaust.
    for (int i = 0; i < 100000; ++i) longQueue->register_(make<CompletedAsyncQueueTask>(0));
    longQueue->register_(quick("last"));
    longQueue->start(nullptr);
    EXPECT_EQ(log_.at(0), "last");
    EXPECT_TRUE(longQueue->completed()->triggerValue());
}

TEST_F(AsyncQueueTest, ATaskThatNeverEndsLeavesNothingBehindWhenItsQueueEnds) {
    const int living = Object::livingCount();
    {
        const auto queue =
            make<AsyncQueue>(0, true, AsyncQueue::Tasks{task("stuck"), task("next")});
        queue->start(say("done"));
        // After this the handle of the stuck task has no effect: finishing it starts no next task
        // and doesn't release the queue's own handle.
        queue->destroy();
        finish("stuck");
    }
    expect({"stuck"});
    EXPECT_EQ(Object::livingCount(), living);
}

TEST_F(AsyncQueueTest, ReadyMadeTasks) {
    const auto busy = make<Trigger>(true);
    make<AsyncQueueTaskFromTrigger>(0, busy)->start(say("trigger"));
    expect({});
    busy->setTriggerValue(false);
    make<AsyncQueueTaskFromTrigger>(0, busy)->start(say("false already"));
    expect({"trigger", "false already"});

    // The handle given to start() is released before the extra one, both from within the release
    // of the inner task.
    make<AsyncTaskWithTask>(quick("task"), say("extra"))->start(say("done"));
    expect({"task", "done", "extra", "/task"});

    // Even a delay of 0 goes through a timer, so nothing is written until time is passed on.
    make<TimeoutAsyncTask>(0, 0)->start(say("timer"));
    expect({});
    pass(0);
    expect({"timer"});

    using Tasks = std::vector<Ref<IAsyncQueueTask>>;
    // Starts the three without waiting in between and is done when the last has finished, here a;
    // an empty list is done at once.
    const auto all = make<ParallelsAsyncQueueTasks>(0, Tasks{task("a"), quick("b"), task("c")});
    all->start(say("done"));
    finish("c");
    expect({"a", "b", "/b", "c"});
    finish("a");
    expect({"done"});
    make<ParallelsAsyncQueueTasks>(0, Tasks{})->start(say("nothing to do"));
    expect({"nothing to do"});
    EXPECT_EQ(all->toString(), "ParallelsAsyncQueueTasks(priority=0 a,b,c)");
}

TEST_F(AsyncQueueTest, ItemsAreHandedOverOneAtATime) {
    Ref<ISuspended> done;
    const auto queue = make<SuspendedQueue<std::string>>(
        [&](const std::string& item, const Ref<ISuspended>& handle) {
            log_.push_back(item);
            done = handle;
        });
    for (const char* each : {"a", "b"}) queue->push(each);
    expect({});
    queue->start();
    queue->start();
    expect({"a"});
    // Released through a copy, because the release hands over the next item and that overwrites
    // done while the call is still running.
    Ref(done)->release();
    queue->push("c");
    expect({"b"});
    Ref(done)->release();
    expect({"c"});
}

}  // namespace
}  // namespace utils
