#pragma once

#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

#include "utils/async/async_result.h"

namespace utils {

/// Steps that follow a result one after another:
///
///     make<AsyncFlow>(login)
///         ->then(this, [this](const Value& user) { return loadFriends(user); })
///         ->then(this, [this](const Value& friends) { show(friends); })
///         ->catched(this, [this](const Value& error) { complain(error); });
///
/// A step whose owner has ended is not taken, and so none behind it.
class AsyncFlow final : public IAsyncResult {
public:
    explicit AsyncFlow(Ref<IAsyncResult> origin) : origin_(std::move(origin)) {}

    void handle(Object* owner, ResultHandler handler) override {
        origin_->handle(owner, std::move(handler));
    }

    /// Goes on with what `producer(result)` gives, or with the outcome of that if it is a result
    /// itself. A failure is passed on.
    template <class Producer>
    Ref<AsyncFlow> then(Object* owner, Producer producer) {
        if constexpr (std::is_void_v<std::invoke_result_t<Producer&, const Value&>>) {
            return goOn(owner, [producer](const Value& result) mutable {
                producer(result);
                return Value();
            });
        } else {
            return goOn(owner, std::move(producer));
        }
    }
    /// Goes on when `consumer(result, promise)` sets the promise.
    Ref<AsyncFlow> mapAsync(Object* owner,
                            std::function<void(const Value&, const Ref<IPromise>&)> consumer);

    /// Calls `handler(error)` after a failure. This and `finall` return the same flow, not a next
    /// step: of several in a row the last is called first.
    Ref<AsyncFlow> catched(Object* owner, std::function<void(const Value&)> handler);
    /// Calls `handler` after any outcome.
    Ref<AsyncFlow> finall(Object* owner, std::function<void()> handler);

    std::string toString() const override { return "AsyncFlow(" + origin_->toString() + ")"; }

private:
    Ref<AsyncFlow> goOn(Object* owner, std::function<Value(const Value&)> producer);

    Ref<IAsyncResult> origin_;
};

/// Succeeds with the list of all results, in the order of the inputs. Fails with the first error,
/// at once or, `waitAllOnError`, when all have answered.
class AsyncAll final : public PromisedResult {
public:
    AsyncAll(bool waitAllOnError, std::vector<Ref<IAsyncResult>> inputs)
        : waitAllOnError_(waitAllOnError), inputs_(std::move(inputs)) {}
    void init() override;

private:
    bool waitAllOnError_;
    std::vector<Ref<IAsyncResult>> inputs_;
};

/// Takes steps one after another. Each gets what the one before it gave, the first one the initial
/// value, and a promise to set. The first error ends it.
class AsyncSeq final : public PromisedResult {
public:
    using Step = std::function<void(const Value& value, const Ref<IPromise>& promise)>;

    template <class... Steps>
    explicit AsyncSeq(Value initial, Steps... steps)
        : initial_(std::move(initial)), steps_{std::move(steps)...} {}
    void init() override;

private:
    Value initial_;
    std::vector<Step> steps_;
};

}  // namespace utils
