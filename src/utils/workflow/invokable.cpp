/*
 * Stores calls and hands them on later. The two queues take the same path: `invoke` appends the
 * call, a hand-over step passes the oldest to a free receiver with a `done` handle, and releasing
 * that runs the step again. `BufferedTimeout` instead merges repeated `start` calls into one,
 * using a timer that checks the times of the first and the last.
 */
#include "utils/workflow/invokable.h"

#include <algorithm>

#include "platform/core/error.h"
#include "utils/text/format.h"

namespace utils {

void AsyncTasksSource::invoke(const Value& method, const std::vector<Value>& args) {
    waiting_.push_back({method, args});
    handOver();
}

void AsyncTasksSource::addReciever(const Ref<IAsyncReciever>& worker) {
    if (std::ranges::count(workers_, worker) > 0) {
        throw Error(format("%s already exists", worker));
    }
    workers_.push_back(worker);
    free_.push_back(worker);
    handOver();
}

void AsyncTasksSource::removeReciever(const Ref<IAsyncReciever>& worker) {
    if (std::erase(workers_, worker) == 0) throw Error(format("%s not exists", worker));
    // A busy worker isn't in `free_`; when it finishes, `becomeFree` misses it in `workers_` and
    // doesn't put it back.
    std::erase(free_, worker);
}

void AsyncTasksSource::handOver() {
    chain_.run([this] {
        if (waiting_.empty() || free_.empty()) return;
        const Invocation call = std::move(waiting_.front());
        waiting_.pop_front();
        const Ref<IAsyncReciever> worker = free_.front();
        free_.pop_front();
        // The worker keeps this handle, so the handle must keep neither the worker nor this object.
        const auto finish = [source = Weak(this), busy = Weak<IAsyncReciever>(worker)] {
            if (source && busy) source->becomeFree(busy.get());
        };
        worker->asyncInvoke(make<SuspendedWithCallback>(finish), call.method, call.args);
    });
}

void AsyncTasksSource::becomeFree(const Ref<IAsyncReciever>& worker) {
    // The worker may have been removed meanwhile, and may even have been added again.
    if (std::ranges::count(workers_, worker) == 0) return;
    // A worker removed and added again while busy may be listed already, and a second entry would
    // hand it two calls at once.
    if (std::ranges::count(free_, worker) == 0) free_.push_back(worker);
    handOver();
}

void RequestQuery::invoke(const Value& method, const std::vector<Value>& args) {
    waiting_.push_back({method, args});
    goOn();
}

void RequestQuery::goOn() {
    chain_.run([this] {
        if (working_ || waiting_.empty() || !responder_) return;
        // Set before the responder is called, since it may release `done` inside `applyRequest`,
        // which has to find the flag set in order to clear it.
        working_ = true;
        const Invocation request = std::move(waiting_.front());
        waiting_.pop_front();
        const auto finish = [query = Weak(this)] {
            if (!query) return;
            query->working_ = false;
            query->goOn();
        };
        responder_->applyRequest(request, make<SuspendedWithCallback>(finish));
    });
}

void BufferedTimeout::start() {
    lastMs_ = TimeSource::current().uptimeMs();
    if (timer_) return;
    firstMs_ = lastMs_;
    timer_ = Timers::every(this, minimalMs_ / 10, [this] { check(); });
}

void BufferedTimeout::cancel() {
    if (const auto timer = std::exchange(timer_, nullptr)) timer->release();
}

void BufferedTimeout::check() {
    const double now = TimeSource::current().uptimeMs();
    // With times of 1000 and 3000, activity at 0 and 600 leads to a call at the first check from
    // 1600 on; activity that doesn't pause leads to one at the first check from 3000 on.
    if (now - lastMs_ < minimalMs_ && now - firstMs_ < maximalMs_) return;
    // The timer is dropped before the call, so a `start` made by the sink begins a new burst.
    cancel();
    if (sink_) sink_->invoke(call_.method, call_.args);
}

}  // namespace utils
