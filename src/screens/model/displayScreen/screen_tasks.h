#pragma once

#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "utils/trigger/on_triggered.h"

namespace model::displayScreen {

/// Puts a task into a queue the first time that the player is on a `Screen`, which may be now.
/// Released before that, it does nothing.
template <class Screen>
class OneScreenTask final : public ISuspended {
public:
    OneScreenTask(Ref<view::IActiveScreenTriggerFabric> screens, Ref<IAsyncQueue> queue,
                  Ref<IAsyncQueueTaskFactory> factory)
        : screens_(std::move(screens)), queue_(std::move(queue)), factory_(std::move(factory)) {}

    void init() override {
        const Ref<ITrigger> there = screens_->getTriggerWithFilter(
            [](view::IScreenView* screen) { return dynamic_cast<Screen*>(screen) != nullptr; });
        waiting_ =
            onTriggered(screens_.get(), there, [queue = queue_, factory = std::move(factory_)] {
                queue->register_(factory->produce());
            });
    }
    void release() override { waiting_->release(); }

private:
    Ref<view::IActiveScreenTriggerFabric> screens_;
    Ref<IAsyncQueue> queue_;
    Ref<IAsyncQueueTaskFactory> factory_;
    Ref<ISuspended> waiting_;
};

/// A task that the player can't disturb: it holds a status, mostly the `IScreenWorkingStatus`,
/// while it runs.
class WorkingScreenTask final : public IAsyncQueueTask {
public:
    WorkingScreenTask(Ref<ISuspendable> status, Ref<IAsyncQueueTask> task)
        : status_(std::move(status)), task_(std::move(task)) {}

    void start(const Ref<ISuspended>& done) override {
        const Ref<ISuspended> working = status_->suspend(task_.get());
        display::startOrSkip(*task_, make<SuspendedCollection>(working, done));
    }
    int priority() const override { return task_->priority(); }
    std::string toString() const override { return "WorkingScreenTask(" + task_->toString() + ")"; }

private:
    const Ref<ISuspendable> status_;
    const Ref<IAsyncQueueTask> task_;
};

}  // namespace model::displayScreen
