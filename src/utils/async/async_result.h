#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "platform/core/value.h"
#include "utils/workflow/suspended.h"

namespace utils {

/// Gets the outcome of something asynchronous: an error, and no result, or no error and the result.
/// Any error but null and undefined is a failure.
using ResultHandler = std::function<void(const Value& error, const Value& result)>;

/// Something that finishes later: a reply of the server, a player's answer, a loaded picture.
class IAsyncResult : public virtual Object {
public:
    /// Calls `handler` once with the outcome, at once when there is one, unless `owner` ends
    /// before.
    virtual void handle(Object* owner, ResultHandler handler) = 0;
};

/// The other side of a result: whoever does the work gives the outcome.
class IPromise : public virtual Object {
public:
    virtual void complete(const Value& result = {}) = 0;
    virtual void error(const Value& error = {}) = 0;
};

/// Makes results; a new attempt each time.
class IAsyncResultProducer : public virtual Object {
public:
    virtual Ref<IAsyncResult> produce() = 0;
};

/// A result that is set by hand. The handlers that wait for it run inside the call that sets it,
/// the latest first.
class PromiseResult final : public IPromise, public IAsyncResult {
public:
    void handle(Object* owner, ResultHandler handler) override;

    /// Setting it again calls nobody, but it is what later handlers hear.
    void complete(const Value& result = {}) override;
    /// An error that counts as false becomes the text "error".
    void error(const Value& error = {}) override;

    bool isCompleted() const { return closed_; }
    const Value& getError() const { return error_; }
    const Value& getResult() const { return result_; }

    std::string toString() const override;

private:
    struct Waiting final : Tie {
        Waiting(Object* owner, ResultHandler handler);
        /// Untied first: `call` may hold the last `Ref` to the owner, whose end would come back to
        /// this object.
        ~Waiting() override { untie(); }
        void ownerEnded() override { forget(call); }
        ResultHandler call;
    };

    void close();

    bool closed_ = false;
    Value error_;
    Value result_;
    std::vector<std::unique_ptr<Waiting>> waiting_;
};

/// A result that keeps its promise to itself.
class PromisedResult : public virtual IAsyncResult {
public:
    void handle(Object* owner, ResultHandler handler) override {
        promise_->handle(owner, std::move(handler));
    }

protected:
    /// Whoever works on the outcome holds this, not the whole object.
    const Ref<PromiseResult> promise_ = make<PromiseResult>();
};

/// The base of results that find their outcome themselves, once: doing it again is an error.
class AbstractAsyncResult : public PromisedResult {
protected:
    void complete(const Value& result = {});
    void error(const Value& error = {});
};

// ---- Exceptions as outcomes ---------------------------------------------------------------------

/// An exception as the error of a result. It reads as its message.
class ThrownError final : public virtual Object {
public:
    explicit ThrownError(std::exception_ptr thrown) : error(std::move(thrown)) {}
    std::string toString() const override;

    const std::exception_ptr error;
};

/// `promise->error(errorValue(SilentError("Canceled")))`
template <class Exception>
Value errorValue(Exception error) {
    return make<ThrownError>(std::make_exception_ptr(std::move(error)));
}

/// Whether the error of a result is an exception of that class.
template <class Exception>
bool isError(const Value& error) {
    const auto* thrown = error.object<ThrownError>();
    if (!thrown) return false;
    try {
        std::rethrow_exception(thrown->error);
    } catch (const Exception&) {
        return true;
    } catch (...) {
        return false;
    }
}

// ---- Between promises, handlers and release handles ---------------------------------------------

/// A handler that passes an outcome on to a promise.
ResultHandler handleToPromise(Ref<IPromise> promise);

/// A handle whose release completes the promise.
Ref<ISuspended> promiseToSuspended(Value result, Ref<IPromise> promise);

/// Passes on only what it is told first.
class SafePromise final : public IPromise {
public:
    explicit SafePromise(Ref<IPromise> origin) : origin_(std::move(origin)) {}
    void complete(const Value& result = {}) override;
    void error(const Value& error = {}) override;

private:
    Ref<IPromise> origin_;
};

/// A function that calls `function(promise, arguments...)`; what that throws fails the promise
/// instead, so an answer from outside always ends it.
template <class Function>
auto promiseCall(Ref<IPromise> promise, Function function) {
    return [promise, guard = make<SafePromise>(promise), function](const auto&... arguments) {
        try {
            return function(promise, arguments...);
        } catch (...) {
            guard->error(make<ThrownError>(std::current_exception()));
            return decltype(function(promise, arguments...))();
        }
    };
}

/// Gets the answer of the game server: how the exchange went, and the reply or the error.
class IResponder : public virtual Object {
public:
    virtual void result(const Value& status, const Value& data) = 0;
    virtual void fault(const Value& status, const Value& data) = 0;
};

/// A responder made of two functions. Only the first call counts.
class Responder final : public IResponder {
public:
    using Function = std::function<void(const Value& status, const Value& data)>;

    Responder(Function onResult, Function onFault)
        : onResult_(std::move(onResult)), onFault_(std::move(onFault)) {}
    void result(const Value& status, const Value& data) override;
    void fault(const Value& status, const Value& data) override;

private:
    Function onResult_;
    Function onFault_;
};

}  // namespace utils
