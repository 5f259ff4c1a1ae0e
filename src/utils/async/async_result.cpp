/*
 * Holds the promise that the other results are built on, and small adapters that turn calls into
 * outcomes. A handler waits in a list until `complete` or `error` closes the promise, and is
 * called directly after that. Several adapters empty their stored function or promise before
 * calling it, so a call that comes back in finds nothing left to do.
 */
#include "utils/async/async_result.h"

#include "platform/core/error.h"

namespace utils {

PromiseResult::Waiting::Waiting(Object* owner, ResultHandler handler) : call(std::move(handler)) {
    tieTo(owner);
}

void PromiseResult::handle(Object* owner, ResultHandler handler) {
    if (!closed_) {
        waiting_.push_back(std::make_unique<Waiting>(owner, std::move(handler)));
    } else if (!owner || !owner->destroyed()) {
        handler(Value(error_), Value(result_));
    }
}

void PromiseResult::complete(const Value& result) {
    result_ = result;
    close();
}

void PromiseResult::error(const Value& error) {
    // Handlers tell failure by `isNone`, so an `error()` without an argument would otherwise be
    // read as a success.
    error_ = error.toBool() ? error : Value("error");
    close();
}

void PromiseResult::close() {
    if (std::exchange(closed_, true)) return;
    const Turn turn;
    // A handler may drop the last outside `Ref` to this promise while the loop still needs its
    // fields.
    const Ref<PromiseResult> self(this);
    // Handlers added from now on do not join this list: `closed_` is set, so `handle` answers them
    // at once.
    auto waiting = std::exchange(waiting_, {});
    for (; !waiting.empty(); waiting.pop_back()) {
        // A handler may end its owner, or set the result again.
        const ResultHandler call = std::exchange(waiting.back()->call, nullptr);
        // The call is empty when the owner ended during an earlier handler. The copies keep the
        // arguments unchanged if the handler sets the promise again.
        if (call) call(Value(error_), Value(result_));
    }
}

std::string PromiseResult::toString() const {
    return closed_ ? "PromiseResult(true)" : "PromiseResult(false)";
}

void AbstractAsyncResult::complete(const Value& result) {
    // Read beforehand, since the next call closes the promise. A repeated outcome is stored before
    // the exception is thrown.
    const bool again = promise_->isCompleted();
    promise_->complete(result);
    if (again) throw Error("already closed");
}

void AbstractAsyncResult::error(const Value& error) {
    const bool again = promise_->isCompleted();
    promise_->error(error);
    if (again) throw Error("already closed");
}

std::string ThrownError::toString() const {
    return messageOf(error);
}

ResultHandler handleToPromise(Ref<IPromise> promise) {
    return [promise](const Value& error, const Value& result) {
        if (error.isNone()) {
            promise->complete(result);
        } else {
            promise->error(error);
        }
    };
}

Ref<ISuspended> promiseToSuspended(Value result, Ref<IPromise> promise) {
    return make<SuspendedWithCallback>([result, promise] { promise->complete(result); });
}

void SafePromise::complete(const Value& result) {
    // Both methods empty the same `origin_`, so an error after a completion is dropped, as is the
    // reverse.
    if (const auto origin = std::exchange(origin_, nullptr)) origin->complete(result);
}

void SafePromise::error(const Value& error) {
    if (const auto origin = std::exchange(origin_, nullptr)) origin->error(error);
}

void Responder::result(const Value& status, const Value& data) {
    // The other function goes too, so whatever it captured is let go and a later `fault` does
    // nothing.
    onFault_ = nullptr;
    if (const auto call = std::exchange(onResult_, nullptr)) call(status, data);
}

void Responder::fault(const Value& status, const Value& data) {
    onResult_ = nullptr;
    if (const auto call = std::exchange(onFault_, nullptr)) call(status, data);
}

}  // namespace utils
