/*
 * Wraps results to observe, convert, time-limit or release them, and caches a producer's current
 * attempt. The wrappers subscribe to their origin in `init` without an owner and give up their own
 * reference to it. Most of their handlers capture just the promise and what they need, so the
 * wrapper itself may go before the answer comes.
 */
#include "utils/async/async_results.h"

#include "platform/core/error.h"
#include "platform/core/time.h"
#include "utils/trigger/on_triggered.h"

namespace utils {

void DecidedResult::handle(Object* owner, ResultHandler handler) {
    // -1 means no delay and answers inside this call, while 0 still goes through the timer.
    if (delayMs_ == -1) {
        handler(error_, result_);
        return;
    }
    Timers::once(owner, delayMs_,
                 [handler, error = error_, result = result_] { handler(error, result); });
}

Ref<IAsyncResult> AsyncResult::onTriggered(Value result, const Ref<ITrigger>& trigger) {
    return make<AsyncResult>([&](const Ref<IPromise>& promise) {
        utils::onTriggered(nullptr, trigger, [promise, result] { promise->complete(result); });
    });
}

void AsyncResultProxy::init() {
    std::exchange(origin_, nullptr)
        ->handle(nullptr,
                 [owner = owner_, side = std::move(side_), pass = handleToPromise(promise_)](
                     const Value& error, const Value& result) {
                     // The owner guards just the side function. The outcome is passed on even when
                     // the owner has gone.
                     if (side && owner.isThere()) side(error, result);
                     pass(error, result);
                 });
}

void MappedAsyncResult::init() {
    std::exchange(origin_, nullptr)
        ->handle(nullptr, [map = std::move(map_), pass = handleToPromise(promise_)](
                              const Value& error, const Value& result) {
            // `map` is not called on a failure. A result returned by `map` is passed on as a plain
            // value, not awaited as `AsyncFlow` would.
            pass(error, error.isNone() ? map(result) : Value());
        });
}

void AsyncResultWithTimeout::init() {
    // Timer and origin share this promise, and the first to answer wins. With 5000 ms and an
    // answer after 3000, the timer still fires at 5000 but its error goes nowhere.
    const Ref<IPromise> first = make<SafePromise>(promise_);
    if (timeoutMs_ > 0) Timers::once(nullptr, timeoutMs_, [first] { first->error("Timeout"); });
    std::exchange(origin_, nullptr)->handle(nullptr, handleToPromise(first));
}

void AsyncResultWithSuspendedResult::init() {
    // The origin keeps this until it has answered: its resource must not get lost.
    std::exchange(origin_, nullptr)
        ->handle(nullptr, [self = Ref(this)](const Value& error, const Value& result) {
            self->take(error, result);
        });
}

void AsyncResultWithSuspendedResult::take(const Value& error, const Value& result) {
    if (error.toBool()) {
        takeWaiting()->error(error);
        return;
    }
    const Ref<ISuspended> resource = result.object<ISuspended>();
    // Released while the origin was still working: those waiting were told then, so the late
    // resource is just let go.
    if (released_) {
        if (resource) resource->release();
        return;
    }
    // Stored before the waiting handlers run, so one that asks again gets the resource at once.
    resource_ = resource;
    takeWaiting()->complete(resource);
}

void AsyncResultWithSuspendedResult::handle(Object* owner, ResultHandler handler) {
    if (resource_) {
        handler(nullptr, resource_);
    } else if (released_) {
        handler(errorValue(Error("released")), nullptr);
    } else {
        waiting_->handle(owner, std::move(handler));
    }
}

void AsyncResultWithSuspendedResult::release() {
    // The flag is set before anybody is told, so a handler that calls `release` again does not
    // report twice. Emptying `resource_` likewise lets the resource be released once.
    if (!std::exchange(released_, true)) takeWaiting()->error(errorValue(Error("released")));
    if (const auto resource = std::exchange(resource_, nullptr)) resource->release();
}

Ref<IAsyncResult> CachedAsyncResultProducer::produce() {
    if (current_) return current_;
    // `current_` is set before the handler is added. An attempt that fails at once clears it
    // again, and the local `result` still gives the caller that failure.
    const Ref<IAsyncResult> result = current_ = origin_->produce();
    result->handle(this, [this](const Value& error, const Value&) {
        if (!error.isNone()) current_ = nullptr;
    });
    return result;
}

}  // namespace utils
