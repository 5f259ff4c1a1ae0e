#pragma once

#include <utility>
#include <vector>

#include "platform/core/context.h"
#include "screens/view/screen/screen_view.h"
#include "utils/workflow/async_queue.h"

namespace model::displayScreen {

/// Collects what the modules want to show when the player arrives on a screen:
///
///     request_->register_<view::HomeView>(make<DailyBonusTask>(…));
class TasksRequest final : public virtual Object {
public:
    explicit TasksRequest(Ref<view::IScreenView> screen) : screen_(std::move(screen)) {}

    /// The task counts if the screen is one of these classes or interfaces.
    template <class... Screens>
    void register_(const Ref<IAsyncQueueTask>& task) {
        if ((dynamic_cast<Screens*>(screen_.get()) || ...)) tasks_.push_back(task);
    }

    /// All that counted as one task, which runs them by their priority.
    Ref<IAsyncQueueTask> getTask();

private:
    Ref<view::IScreenView> screen_;
    std::vector<Ref<IAsyncQueueTask>> tasks_;
};
using IScreenEnterTasksRequest = TasksRequest;

/// Sent on each screen but the preloaders, once the story lets the player go about freely.
class NtfRequestScreenEnterTasks final : public Notice<IScreenEnterTasksRequest&> {};

class DisplayScreenConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::displayScreen
