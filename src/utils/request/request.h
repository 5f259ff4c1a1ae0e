#pragma once

#include <functional>
#include <utility>

#include "utils/trigger/trigger.h"

namespace utils {

/// A question that is sent through a signal to whoever can answer. Who needs time for it holds the
/// request back and releases it when the answer is filled in. It is complete while nobody holds it,
/// or once it is aborted.
class IRequest : public virtual ISuspendable {
public:
    /// Calls the handler once: at once when the request is complete, else when it next is.
    virtual void addCompleteHandler(Object* owner, std::function<void()> handler) = 0;
    virtual void abort() = 0;
    virtual bool isAborted() const = 0;
};

/// The base of all requests. Whoever holds it back keeps it alive as well.
class Request : public virtual IRequest {
public:
    void init() override;

    Ref<ISuspended> suspend(Object* owner) override;
    void addCompleteHandler(Object* owner, std::function<void()> handler) final;
    void abort() override;
    bool isAborted() const override { return aborted_; }

private:
    bool aborted_ = false;
    Ref<SuspendedTrigger> free_ = make<SuspendedTrigger>();
    Signal<> completed_;
};

}  // namespace utils
