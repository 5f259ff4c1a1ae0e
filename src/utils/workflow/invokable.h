#pragma once

#include <deque>
#include <vector>

#include "platform/core/time.h"
#include "platform/core/value.h"
#include "utils/collections/chain.h"
#include "utils/workflow/suspended.h"

namespace utils {

/// Takes calls that are carried out later, by whoever is free. What the method means is up to them.
class IInvokable : public virtual Object {
public:
    virtual void invoke(const Value& method = nullptr, const std::vector<Value>& args = {}) = 0;
};

struct Invocation {
    Value method;
    std::vector<Value> args;
};

// ---- Many workers -------------------------------------------------------------------------------

/// Carries out one call at a time, such as a panel that shows a message.
class IAsyncReciever : public virtual Object {
public:
    /// Releasing `done` says that the call is finished.
    virtual void asyncInvoke(const Ref<ISuspended>& done, const Value& method,
                             const std::vector<Value>& args) = 0;
};

/// Spreads calls over its workers: the oldest call goes to the one that has been free longest.
class AsyncTasksSource final : public IInvokable {
public:
    void invoke(const Value& method = nullptr, const std::vector<Value>& args = {}) override;

    /// Adding a worker twice is an error, and so is removing one that isn't there.
    void addReciever(const Ref<IAsyncReciever>& worker);
    void removeReciever(const Ref<IAsyncReciever>& worker);

private:
    void handOver();
    void becomeFree(const Ref<IAsyncReciever>& worker);

    std::deque<Invocation> waiting_;
    std::vector<Ref<IAsyncReciever>> workers_;
    std::deque<Ref<IAsyncReciever>> free_;
    Chain chain_;
};

// ---- One after another --------------------------------------------------------------------------

/// Deals with one call at a time.
class IRequestResponder : public virtual Object {
public:
    /// Releasing `done` asks for the next one.
    virtual void applyRequest(const Invocation& request, const Ref<ISuspended>& done) = 0;
};

/// Passes calls to its responder one after another. It doesn't keep the responder, which as a rule
/// owns it.
class RequestQuery final : public IInvokable {
public:
    explicit RequestQuery(IRequestResponder* responder) : responder_(responder) {}
    void invoke(const Value& method = nullptr, const std::vector<Value>& args = {}) override;

private:
    void goOn();

    Weak<IRequestResponder> responder_;
    bool working_ = false;
    std::deque<Invocation> waiting_;
    Chain chain_;
};

// ---- Bursts -------------------------------------------------------------------------------------

/// Makes one call of a burst of activity: when it has paused for the minimal time, and at the
/// latest the maximal time after it began. Changed rows go to the server this way. The sink isn't
/// kept.
class BufferedTimeout final : public ISuspended {
public:
    BufferedTimeout(double minimalMs, double maximalMs, IInvokable* sink, Value method = nullptr,
                    std::vector<Value> args = {})
        : minimalMs_(minimalMs),
          maximalMs_(maximalMs),
          sink_(sink),
          call_{std::move(method), std::move(args)} {}

    /// Something happened.
    void start();
    /// Drops the call of the running burst.
    void cancel();
    void release() override { cancel(); }

private:
    void check();

    double minimalMs_;
    double maximalMs_;
    Weak<IInvokable> sink_;
    Invocation call_;

    Ref<Timer> timer_;
    double firstMs_ = 0;
    double lastMs_ = 0;
};

}  // namespace utils
