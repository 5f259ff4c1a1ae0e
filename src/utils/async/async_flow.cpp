/*
 * Chains and combines results by hanging handlers on them that set a further promise. A flow step
 * waits for its origin, runs, and feeds the promise the next step waits for. The two combinators
 * keep their progress in a shared `Work` held by the handlers, so it outlives the call to `init`
 * and does not need the combinator object itself. Errors skip the remaining work and travel on to
 * the end.
 */
#include "utils/async/async_flow.h"

#include <memory>

#include "utils/async/async_results.h"

namespace utils {

Ref<AsyncFlow> AsyncFlow::goOn(Object* owner, std::function<Value(const Value&)> producer) {
    const Ref<PromiseResult> next = make<PromiseResult>();
    // If the owner ends first, this handler is not called and `next` stays unset, which is what
    // stops the steps behind it.
    origin_->handle(owner, [next, producer](const Value& error, const Value& result) {
        if (!error.isNone()) {
            next->error(error);
            return;
        }
        const Value product = producer(result);
        // A producer may return a result of its own. Its outcome is then awaited without an owner:
        // once the producer has run, the end of `owner` no longer holds up the chain.
        if (const Ref<IAsyncResult> further = product.object<IAsyncResult>()) {
            further->handle(nullptr, handleToPromise(next));
        } else {
            next->complete(product);
        }
    });
    return make<AsyncFlow>(next);
}

Ref<AsyncFlow> AsyncFlow::mapAsync(
    Object* owner, std::function<void(const Value&, const Ref<IPromise>&)> consumer) {
    return goOn(owner, [consumer](const Value& result) -> Value {
        // Capturing by reference works because the function is called while the result is being
        // made and is not kept.
        return make<AsyncResult>([&](const Ref<IPromise>& promise) { consumer(result, promise); });
    });
}

Ref<AsyncFlow> AsyncFlow::catched(Object* owner, std::function<void(const Value&)> handler) {
    origin_->handle(owner, [handler](const Value& error, const Value&) {
        if (!error.isNone()) handler(error);
    });
    // The error is not used up: a `then` added after this still sees the failure and passes it on.
    return this;
}

Ref<AsyncFlow> AsyncFlow::finall(Object* owner, std::function<void()> handler) {
    origin_->handle(owner, [handler](const Value&, const Value&) { handler(); });
    return this;
}

void AsyncAll::init() {
    struct Work {
        Ref<PromiseResult> promise;
        bool waitAllOnError;
        std::vector<Value> results;
        Value error = {};
        size_t pending;

        void finishOne() {
            // Results are moved out below, which is fine because the count reaches zero once.
            // Without `waitAllOnError` an error was reported earlier, so nothing is left to tell.
            if (--pending > 0) return;
            if (error.isNone()) {
                promise->complete(Value::makeList(std::move(results)));
            } else if (waitAllOnError) {
                promise->error(error);
            }
        }
    };
    const auto inputs = std::exchange(inputs_, {});
    // One more is pending until all inputs were asked.
    const auto work = std::make_shared<Work>(
        Work{promise_, waitAllOnError_, std::vector<Value>(inputs.size()), {}, inputs.size() + 1});
    for (size_t i = 0; i < inputs.size(); ++i) {
        inputs[i]->handle(nullptr, [work, i](const Value& error, const Value& result) {
            if (error.isNone()) {
                // Stored by index, so the list keeps the order of the inputs whatever order they
                // answer in.
                work->results[i] = result;
            } else if (work->error.isNone()) {
                work->error = error;
                if (!work->waitAllOnError) work->promise->error(error);
            }
            work->finishOne();
        });
    }
    work->finishOne();
}

void AsyncSeq::init() {
    struct Work : std::enable_shared_from_this<Work> {
        Ref<PromiseResult> promise;
        std::vector<Step> steps;
        size_t next = 0;

        void goOn(const Value& error, const Value& value) {
            if (!error.isNone()) {
                promise->error(error);
            } else if (next == steps.size()) {
                // With no steps at all this gives back the initial value.
                promise->complete(value);
            } else {
                const Ref<PromiseResult> outcome = make<PromiseResult>();
                steps[next++](value, outcome);
                // The handler holds `self`, which keeps the work alive between steps. A step that
                // has set its promise already is heard right here, so such steps nest on the
                // stack.
                outcome->handle(nullptr, [self = shared_from_this()](
                                             const Value& e, const Value& v) { self->goOn(e, v); });
            }
        }
    };
    const auto work = std::make_shared<Work>();
    work->promise = promise_;
    work->steps = std::move(steps_);
    work->goOn({}, initial_);
}

}  // namespace utils
