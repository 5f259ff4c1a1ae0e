/*
 * Runs tasks in turn by giving each a `done` handle whose release starts the next. `start` sorts
 * the list at most once, and `runNext` takes tasks from its front until it is empty, then releases
 * the caller's handle and `completed_`. The other kinds of task wait for a trigger, a timer,
 * another task or a group, and then release their own `done`.
 */
#include "utils/workflow/async_queue.h"

#include <algorithm>

#include "platform/core/time.h"
#include "utils/errors.h"
#include "utils/text/format.h"
#include "utils/trigger/on_triggered.h"

namespace utils {
namespace {

template <class Tasks>
std::string joined(const Tasks& tasks) {
    std::string text;
    for (const auto& each : tasks) text += (text.empty() ? "" : ",") + each->toString();
    return text;
}

}  // namespace

int compareAsyncQueueTasks(const IAsyncQueueTask& a, const IAsyncQueueTask& b) {
    // Two comparisons can't overflow as a subtraction could: priorities 1 and 5 give 0 - 1 = -1.
    return (a.priority() > b.priority()) - (a.priority() < b.priority());
}

void AsyncQueue::start(const Ref<ISuspended>& done) {
    if (std::exchange(started_, true)) throw AlreadyCalled();
    done_ = done;
    if (sorted_) {
        // The sort is stable, so tasks of equal priority keep their order of registration.
        std::ranges::stable_sort(tasks_, [](const auto& a, const auto& b) {
            return compareAsyncQueueTasks(*a, *b) < 0;
        });
    }
    runNext();
}

void AsyncQueue::runNext() {
    chain_.run([this] {
        if (tasks_.empty()) {
            running_ = nullptr;
            if (const auto done = std::exchange(done_, nullptr)) done->release();
            completed_->release();
            return;
        }
        const Ref<IAsyncQueueTask> task = running_ = tasks_.front();
        tasks_.pop_front();
        // The captured reference keeps the queue alive while the task works; a destroyed queue
        // starts nothing more.
        task->start(make<SuspendedWithCallback>([self = Ref(this)] {
            if (!self->destroyed()) self->runNext();
        }));
    });
}

void AsyncQueue::onDestroy() {
    running_ = nullptr;
    tasks_.clear();
    done_ = nullptr;
}

std::string AsyncQueue::toString() const {
    return format("AsyncQueue(priority=%d,%s)", priority_, joined(tasks_));
}

void AsyncQueueTaskFromTrigger::start(const Ref<ISuspended>& done) {
    suspendWhileTriggered(trigger_, done);
}

std::string AsyncQueueTaskFromTrigger::toString() const {
    return format("AsyncQueueTaskFromTrigger(priority=%d,%s)", priority_, trigger_);
}

void AsyncTaskWithTask::start(const Ref<ISuspended>& done) {
    // Both handles are captured by value, so finishing doesn't depend on this object.
    task_->start(make<SuspendedWithCallback>([done, handle = handle_] {
        done->release();
        handle->release();
    }));
}

std::string AsyncTaskWithTask::toString() const {
    return format("AsyncTaskWithTask(%s)", task_);
}

void TimeoutAsyncTask::start(const Ref<ISuspended>& done) {
    Timers::once(nullptr, ms_, [done] { done->release(); });
}

void ParallelsAsyncQueueTasks::start(const Ref<ISuspended>& done) {
    const auto working = make<SuspendedTrigger>(true);
    for (const auto& each : tasks_) each->start(working->suspend(each.get()));
    // Watched only after all tasks have started, so one that finishes at once can't end the group
    // before the others have begun.
    suspendWhileTriggered(working, done);
}

std::string ParallelsAsyncQueueTasks::toString() const {
    return format("ParallelsAsyncQueueTasks(priority=%d %s)", priority_, joined(tasks_));
}

}  // namespace utils
