#pragma once

#include <functional>
#include <utility>

#include "screens/model/tutorial/tutorial.h"
#include "services/model/journal/event_context.h"
#include "utils/workflow/owner.h"

namespace model::tutorial {

/// With which the command of a step guides the player and, at last, ends the step. After that it
/// does nothing any more, so whatever comes late harms nobody.
class ITutorialHandle : public virtual Object {
public:
    /// Locks every view but what `lock` leaves free, until the handle is released or the step ends.
    /// There can be one at a time: a second one is an error.
    virtual Ref<ISuspended> setTarget(const Ref<ITutorialLock>& lock) = 0;
    /// See `ITutorial::tutorialFlags`.
    virtual Ref<ISuspended> putFlag(const Value& flag) = 0;
    /// Why the player gets something in this step.
    virtual Ref<journal::IEventContext> eventContext() = 0;

    // The step ends when the current call has returned.

    /// The player knows it now; the step won't come again.
    virtual void complete() = 0;
    /// It may come again.
    virtual void abort() = 0;
};

/// Another command's handle, which tells first how that one ends.
class TutorialHandleWrapper final : public ITutorialHandle {
public:
    TutorialHandleWrapper(Ref<ITutorialHandle> handle, std::function<void(bool completed)> onEnd)
        : handle_(std::move(handle)), onEnd_(std::move(onEnd)) {}

    Ref<ISuspended> setTarget(const Ref<ITutorialLock>& lock) override {
        return handle_->setTarget(lock);
    }
    Ref<ISuspended> putFlag(const Value& flag) override { return handle_->putFlag(flag); }
    Ref<journal::IEventContext> eventContext() override { return handle_->eventContext(); }
    void complete() override {
        onEnd_(true);
        handle_->complete();
    }
    void abort() override {
        onEnd_(false);
        handle_->abort();
    }

private:
    const Ref<ITutorialHandle> handle_;
    const std::function<void(bool completed)> onEnd_;
};

/// A step that a function guides. It may keep the handle and end the step later:
///
///     tutorial_->run<TutorialWithCallback>(
///         TutorialWithCallback::Guide([this](const Ref<ITutorialHandle>& step) { … }),
///         Owner(this));
///
/// The step isn't begun when the owner has ended.
class TutorialWithCallback final : public Command {
public:
    using Guide = std::function<void(const Ref<ITutorialHandle>& step)>;

    TutorialWithCallback(Inject in, Guide guide, const Owner& owner = nullptr)
        : handle_(in), guide_(std::move(guide)), owner_(owner) {}

    void execute() override {
        if (owner_.isThere()) {
            guide_(handle_);
        } else {
            handle_->abort();
        }
    }

private:
    const Ref<ITutorialHandle> handle_;
    const Guide guide_;
    const Owner owner_;
};

}  // namespace model::tutorial
