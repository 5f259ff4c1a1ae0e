/*
 * Runs screen tasks one at a time, lowest priority number first. register_() sorts a task in and
 * starts it if nothing runs; after that, each task's completion handle calls startNext() until the
 * list is empty. running_ and the isWorking_ trigger tell whether a task is under way.
 */
#include "screens/model/display/async_screen_tasks_queue.h"

#include <algorithm>

#include "utils/trigger/trigger_listener.h"

namespace model::display {
namespace {

std::string linesOf(const std::vector<Ref<IAsyncQueueTask>>& tasks, const char* between) {
    std::string text;
    for (const auto& each : tasks)
        text.append(text.empty() ? "" : between).append(each->toString());
    return text;
}

}  // namespace

void startOrSkip(IAsyncQueueTask& task, const Ref<ISuspended>& done) {
    // A task that throws on start may never release its handle, which would block the queue for
    // good.
    if (!uncaught::guard([&] { task.start(done); })) done->release();
}

AsyncScreenTasksQueue::AsyncScreenTasksQueue(Inject in)
    : logger_(in),
      waiting_{make<AsyncQueueTaskFromTrigger>(0, notTrue(in.get<IDisplayData>()->readyStatus()))} {
}

void AsyncScreenTasksQueue::register_(const Ref<IAsyncQueueTask>& task) {
    // Equal priorities keep their order of arrival: with 0, 5, 9 waiting, a new 5 goes between the
    // old 5 and the 9.
    waiting_.insert(
        std::ranges::upper_bound(waiting_, task->priority(), {}, &IAsyncQueueTask::priority), task);
    logger_->debug("Register {0}", {task});
    if (!running_) startNext();
}

void AsyncScreenTasksQueue::startNext() {
    if (stopped_) return;
    chain_.run([this] {
        if (waiting_.empty()) {
            // Cleared before the trigger changes, so a listener that registers a task then finds
            // nothing running.
            running_ = nullptr;
            isWorking_->setTriggerValue(false);
            return;
        }
        const Ref<IAsyncQueueTask> task = running_ = waiting_.front();
        waiting_.erase(waiting_.begin());
        logger_->debug("Start {0}", {task});
        isWorking_->setTriggerValue(true);
        // A task can hold this handle longer than the queue lives, hence the weak reference.
        startOrSkip(*task, make<SuspendedWithCallback>([queue = Weak(this)] {
            if (!queue) return;
            queue->logger_->debug("Complete {0}", {queue->running_});
            queue->startNext();
        }));
    });
}

std::string AsyncScreenTasksQueue::statusAsText() const {
    return (running_ ? "active=" + running_->toString() + "\n" : "") + linesOf(waiting_, "\n");
}

std::string AsyncScreenTasksQueue::toString() const {
    return "AsyncScreenTasksQueue(active=" + (running_ ? running_->toString() : "null") + ", " +
           linesOf(waiting_, ",") + ")";
}

}  // namespace model::display
