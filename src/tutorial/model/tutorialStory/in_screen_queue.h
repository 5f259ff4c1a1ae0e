#pragma once

#include "screens/model/display/async_screen_tasks_queue.h"
#include "tutorial/model/tutorial/tutorial_handle.h"
#include "utils/text/format.h"

namespace model::tutorial {

/// Lets a step wait its turn among all that wants to happen on a screen. It comes after everything
/// that a screen greets the player with, and nothing else begins while it runs.
class InScreenQueueWithProprity : public Command, public IAsyncQueueTask {
public:
    InScreenQueueWithProprity(Inject in, int priority, StepCommand step)
        : injector_(in.injector()), handle_(in), priority_(priority), step_(std::move(step)) {}

    void execute() override { injector_.get<display::IAsyncScreenTasksQueue>()->register_(this); }

    void start(const Ref<ISuspended>& done) override {
        // The step may be over before its turn has come.
        if (destroyed()) return done->release();
        place_ = done;
        const auto handle = make<TutorialHandleWrapper>(handle_, [done](bool) { done->release(); });
        try {
            hold(step_.make(injector_, Given().put<ITutorialHandle>(handle)))->execute();
        } catch (...) {
            // The queue reports the error and goes on. The tutorial must go on, too.
            handle->complete();
            throw;
        }
    }
    int priority() const override { return priority_; }
    std::string toString() const override {
        return format("InScreenQueue(%s, %d)", step_.type, priority_);
    }

protected:
    /// A step can end without its command's doing.
    void onDestroy() override {
        if (place_) place_->release();
    }

private:
    Injector& injector_;
    const Ref<ITutorialHandle> handle_;
    const int priority_;
    const StepCommand step_;
    Ref<ISuspended> place_;
};

class InScreenQueue final : public InScreenQueueWithProprity {
public:
    InScreenQueue(Inject in, StepCommand step)
        : InScreenQueueWithProprity(in, 1000, std::move(step)) {}
};

}  // namespace model::tutorial
