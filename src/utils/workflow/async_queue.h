#pragma once

#include <deque>
#include <functional>
#include <utility>
#include <vector>

#include "utils/collections/chain.h"
#include "utils/trigger/trigger.h"

namespace utils {

/// A step that must not overlap with others: an animation, a reward, a banner.
class IAsyncQueueTask : public virtual Object {
public:
    /// Begins the work. Releasing `done` says that it has finished; doing so again changes nothing.
    virtual void start(const Ref<ISuspended>& done) = 0;
    /// The lower the earlier.
    virtual int priority() const = 0;
};

class IAsyncQueueTaskFactory : public virtual Object {
public:
    virtual Ref<IAsyncQueueTask> produce() = 0;
};

/// Takes tasks for later.
class IAsyncQueue : public virtual Object {
public:
    virtual void register_(const Ref<IAsyncQueueTask>& task) = 0;
};

/// Below 0 when the first task comes earlier, above 0 when it comes later.
int compareAsyncQueueTasks(const IAsyncQueueTask& a, const IAsyncQueueTask& b);

/// Runs its tasks one at a time, by their priority or, not `sorted`, in the order of registration.
/// The next one starts inside the release of the one before it. What is registered while the queue
/// runs comes last. The queue is a task itself, so queues nest. It lives until it has finished.
class AsyncQueue : public virtual IAsyncQueue, public virtual IAsyncQueueTask {
public:
    using Tasks = std::vector<Ref<IAsyncQueueTask>>;

    explicit AsyncQueue(int priority, bool sorted = true, const Tasks& tasks = {})
        : priority_(priority), sorted_(sorted), tasks_(tasks.begin(), tasks.end()) {}

    void register_(const Ref<IAsyncQueueTask>& task) override { tasks_.push_back(task); }
    /// Can be called once; `done` may be null.
    void start(const Ref<ISuspended>& done) override;
    int priority() const override { return priority_; }
    /// True once all tasks have finished.
    Ref<ITrigger> completed() const { return completed_; }

    std::string toString() const override;

protected:
    void onDestroy() override;

private:
    void runNext();

    const int priority_;
    const bool sorted_;
    bool started_ = false;
    Ref<ISuspended> done_;
    std::deque<Ref<IAsyncQueueTask>> tasks_;
    Ref<IAsyncQueueTask> running_;
    Ref<ReleasebleTrigger> completed_ = make<ReleasebleTrigger>(false);
    Chain chain_;
};

/// Lasts as long as a trigger is true.
class AsyncQueueTaskFromTrigger final : public IAsyncQueueTask {
public:
    AsyncQueueTaskFromTrigger(int priority, Ref<ITrigger> trigger)
        : priority_(priority), trigger_(std::move(trigger)) {}
    void start(const Ref<ISuspended>& done) override;
    int priority() const override { return priority_; }
    std::string toString() const override;

private:
    int priority_;
    Ref<ITrigger> trigger_;
};

/// Another task, after which a further handle is released, too.
class AsyncTaskWithTask final : public IAsyncQueueTask {
public:
    AsyncTaskWithTask(Ref<IAsyncQueueTask> task, Ref<ISuspended> handle)
        : task_(std::move(task)), handle_(std::move(handle)) {}
    void start(const Ref<ISuspended>& done) override;
    int priority() const override { return task_->priority(); }
    std::string toString() const override;

private:
    Ref<IAsyncQueueTask> task_;
    Ref<ISuspended> handle_;
};

/// Only lets time pass.
class TimeoutAsyncTask final : public IAsyncQueueTask {
public:
    TimeoutAsyncTask(int ms, int priority) : ms_(ms), priority_(priority) {}
    void start(const Ref<ISuspended>& done) override;
    int priority() const override { return priority_; }

private:
    int ms_;
    int priority_;
};

/// Several tasks at once; it has finished when all have.
class ParallelsAsyncQueueTasks final : public IAsyncQueueTask {
public:
    ParallelsAsyncQueueTasks(int priority, std::vector<Ref<IAsyncQueueTask>> tasks)
        : priority_(priority), tasks_(std::move(tasks)) {}
    void start(const Ref<ISuspended>& done) override;
    int priority() const override { return priority_; }
    std::string toString() const override;

private:
    int priority_;
    std::vector<Ref<IAsyncQueueTask>> tasks_;
};

/// Has nothing to do.
class CompletedAsyncQueueTask final : public IAsyncQueueTask {
public:
    explicit CompletedAsyncQueueTask(int priority) : priority_(priority) {}
    void start(const Ref<ISuspended>& done) override { done->release(); }
    int priority() const override { return priority_; }

private:
    int priority_;
};
using NoAsyncQueueTask = CompletedAsyncQueueTask;

/// Hands items to a function one at a time, in their order: the next one when the handle that came
/// with the last is released.
template <class Item>
class SuspendedQueue final : public virtual Object {
public:
    using Function = std::function<void(const Item& item, const Ref<ISuspended>& done)>;

    explicit SuspendedQueue(Function function, bool started = false)
        : function_(std::move(function)), started_(started) {}

    void start() {
        if (!std::exchange(started_, true)) handOver();
    }
    void push(Item item) {
        items_.push_back(std::move(item));
        handOver();
    }

private:
    void handOver() {
        chain_.run([this] {
            if (!started_ || busy_ || items_.empty()) return;
            busy_ = true;
            const Item item = std::move(items_.front());
            items_.pop_front();
            const auto finish = [queue = Weak(this)] {
                if (!queue) return;
                queue->busy_ = false;
                queue->handOver();
            };
            function_(item, make<SuspendedWithCallback>(finish));
        });
    }

    Function function_;
    bool started_;
    bool busy_ = false;
    std::deque<Item> items_;
    Chain chain_;
};

}  // namespace utils
