#pragma once

#include "utils/async/async_result.h"
#include "utils/trigger/trigger.h"
#include "utils/workflow/owner.h"

namespace utils {

// ---- Results that are decided already -----------------------------------------------------------

/// Has its outcome from the beginning. With a delay each handler is answered so many milliseconds
/// after it asked.
class DecidedResult : public IAsyncResult {
public:
    void handle(Object* owner, ResultHandler handler) override;

protected:
    DecidedResult(Value error, Value result, int delayMs)
        : error_(std::move(error)), result_(std::move(result)), delayMs_(delayMs) {}

private:
    Value error_;
    Value result_;
    int delayMs_;
};

class SuccessedAsyncResult final : public DecidedResult {
public:
    static const Ref<SuccessedAsyncResult> TRUE;
    explicit SuccessedAsyncResult(Value result, int delayMs = -1)
        : DecidedResult({}, std::move(result), delayMs) {}
};
inline const Ref<SuccessedAsyncResult> SuccessedAsyncResult::TRUE =
    make<SuccessedAsyncResult>(true);

/// The error is told as it is, an empty one too.
class FaultedAsyncResult final : public DecidedResult {
public:
    static const Ref<FaultedAsyncResult> ERROR;
    explicit FaultedAsyncResult(Value error, int delayMs = -1)
        : DecidedResult(std::move(error), {}, delayMs) {}
};
inline const Ref<FaultedAsyncResult> FaultedAsyncResult::ERROR = make<FaultedAsyncResult>("error");

/// A value where results are expected, or somebody who makes them.
class ConstAsyncResultProducer final : public IAsyncResultProducer, public IAsyncResult {
public:
    explicit ConstAsyncResultProducer(Value value) : value_(std::move(value)) {}
    Ref<IAsyncResult> produce() override { return this; }
    void handle(Object*, ResultHandler handler) override { handler(nullptr, value_); }

private:
    Value value_;
};

// ---- Results made of functions and triggers -----------------------------------------------------

/// Lets a function do the work: it gets the promise at once.
class AsyncResult final : public PromisedResult {
public:
    explicit AsyncResult(std::function<void(Ref<IPromise>)> produce)
        : produce_(std::move(produce)) {}
    void init() override { std::exchange(produce_, nullptr)(promise_); }

    /// Succeeds as soon as the trigger is true.
    static Ref<IAsyncResult> onTriggered(Value result, const Ref<ITrigger>& trigger);

private:
    std::function<void(Ref<IPromise>)> produce_;
};

// ---- Results made of other results --------------------------------------------------------------

/// Calls a function with the outcome before anybody else hears of it.
class AsyncResultProxy final : public PromisedResult {
public:
    AsyncResultProxy(Ref<IAsyncResult> origin, Object* owner, ResultHandler side)
        : origin_(std::move(origin)), owner_(owner), side_(std::move(side)) {}
    void init() override;

private:
    Ref<IAsyncResult> origin_;
    Owner owner_;
    ResultHandler side_;
};

/// Succeeds with what `map` makes of the result.
class MappedAsyncResult final : public PromisedResult {
public:
    MappedAsyncResult(Ref<IAsyncResult> origin, std::function<Value(const Value&)> map)
        : origin_(std::move(origin)), map_(std::move(map)) {}
    void init() override;

private:
    Ref<IAsyncResult> origin_;
    std::function<Value(const Value&)> map_;
};

/// Fails with "Timeout" when nothing has come after so long; 0 waits for ever.
class AsyncResultWithTimeout final : public PromisedResult {
public:
    AsyncResultWithTimeout(Ref<IAsyncResult> origin, int timeoutMs)
        : origin_(std::move(origin)), timeoutMs_(timeoutMs) {}
    void init() override;

private:
    Ref<IAsyncResult> origin_;
    int timeoutMs_;
};

/// For origins that succeed with a release handle (the resources of a screen): releasing this
/// result releases the handle, too, even if that comes only afterwards.
class AsyncResultWithSuspendedResult final : public IAsyncResult, public ISuspended {
public:
    explicit AsyncResultWithSuspendedResult(Ref<IAsyncResult> origin)
        : origin_(std::move(origin)) {}
    void init() override;

    /// Whoever asks after a failure waits until this result is released, and hears of that.
    void handle(Object* owner, ResultHandler handler) override;
    void release() override;

private:
    void take(const Value& error, const Value& result);
    /// The promise of those who wait, to be set now. Whoever asks later waits for a new one.
    Ref<PromiseResult> takeWaiting() { return std::exchange(waiting_, make<PromiseResult>()); }

    Ref<IAsyncResult> origin_;
    bool released_ = false;
    Ref<ISuspended> resource_;
    Ref<PromiseResult> waiting_ = make<PromiseResult>();
};

/// Gives the same result to all until it fails; then the next one who asks starts a new attempt.
class CachedAsyncResultProducer final : public IAsyncResultProducer {
public:
    explicit CachedAsyncResultProducer(Ref<IAsyncResultProducer> origin)
        : origin_(std::move(origin)) {}
    Ref<IAsyncResult> produce() override;

private:
    Ref<IAsyncResultProducer> origin_;
    Ref<IAsyncResult> current_;
};

}  // namespace utils
