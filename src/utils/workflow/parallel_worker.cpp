/*
 * Gathers the ends of several jobs into one. A task reports through its callback to the worker,
 * which notes the outcome under the task's number and tells its own end once it is started and no
 * outcome is open. Tasks must be handed out before the start, but may end before it.
 */
#include "utils/workflow/parallel_worker.h"

#include <algorithm>

#include "platform/core/error.h"

namespace utils {

void AsyncTask::complete(const Value& result) {
    result_ = result;
    finish(AsyncEvent::COMPLETE, nullptr, result_);
}

void AsyncTask::error(const Value& error) {
    error_ = error;
    hasError_ = true;
    finish(AsyncEvent::ERROR, "ERROR", error_);
}

void AsyncTask::finish(const char* event, const Value& status, const Value& value) {
    // Listeners may drop the last reference to the task, so it holds itself until the callback has
    // run.
    const Ref<AsyncTask> self(this);
    dispatchEvent({event});
    onComplete.dispatch(*this, status, value);
    onComplete.removeAll();
    callback_(*this);
}

Ref<AsyncTask> ParallelWorker::getTask() {
    if (started_) throw Error("Already Started");
    outcomes_.emplace_back();
    return make<AsyncTask>([self = Ref(this), number = outcomes_.size() - 1](AsyncTask& task) {
        self->finish(number, task);
    });
}

void ParallelWorker::start() {
    if (std::exchange(started_, true)) throw Error("Already Started");
    check();
}

void ParallelWorker::finish(size_t number, const AsyncTask& task) {
    // A task that ends twice counts once, so the worker's end is not told again.
    if (outcomes_[number].finished) return;
    outcomes_[number] = {true, task.hasError(), task.hasError() ? task.result() : Value()};
    check();
}

void ParallelWorker::check() {
    // With no tasks at all, start() completes at once.
    if (!started_ || !std::ranges::all_of(outcomes_, &Outcome::finished)) return;
    dispatchEvent({AsyncEvent::COMPLETE});
    if (onComplete_) onComplete_();
}

std::vector<Value> ParallelWorker::errors() const {
    std::vector<Value> errors;
    for (const Outcome& each : outcomes_) {
        if (each.failed) errors.push_back(each.error);
    }
    return errors;
}

}  // namespace utils
