#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "platform/core/events.h"

namespace utils {

/// The types of the events that tasks and their worker send.
struct AsyncEvent {
    static constexpr const char* COMPLETE = "complete";
    static constexpr const char* ERROR = "error";
};

/// One job of a `ParallelWorker`. Whoever does it reports its end here.
class AsyncTask : public EventDispatcher {
public:
    explicit AsyncTask(std::function<void(AsyncTask&)> callback) : callback_(std::move(callback)) {}

    void complete(const Value& result = nullptr);
    void error(const Value& error = nullptr);

    bool hasError() const { return hasError_; }
    /// The error after a failure.
    const Value& result() const { return hasError_ ? error_ : result_; }

    /// Tells once: the task, null or "ERROR", the result or the error.
    Signal<AsyncTask&, const Value&, const Value&> onComplete;

private:
    void finish(const char* event, const Value& status, const Value& value);

    std::function<void(AsyncTask&)> callback_;
    bool hasError_ = false;
    Value result_;
    Value error_;
};

/// Waits for a set of jobs: hand out the tasks, then start. Once all have ended, well or not, it
/// sends `AsyncEvent::COMPLETE` and calls back. It lives as long as one of its tasks.
class ParallelWorker final : public EventDispatcher {
public:
    explicit ParallelWorker(std::function<void()> onComplete = {})
        : onComplete_(std::move(onComplete)) {}

    Ref<AsyncTask> getTask();
    void start();

    bool hasError() const { return !errors().empty(); }
    /// Of the tasks that failed, in the order in which they were handed out.
    std::vector<Value> errors() const;

private:
    /// How a task has ended.
    struct Outcome {
        bool finished = false;
        bool failed = false;
        Value error = {};
    };

    void finish(size_t number, const AsyncTask& task);
    void check();

    std::function<void()> onComplete_;
    bool started_ = false;
    std::vector<Outcome> outcomes_;
};

}  // namespace utils
