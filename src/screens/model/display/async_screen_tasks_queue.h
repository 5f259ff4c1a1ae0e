#pragma once

#include <string>
#include <vector>

#include "platform/core/logger.h"
#include "screens/model/display/display_data.h"
#include "utils/workflow/async_queue.h"

namespace model::display {

/// Does one thing after another of all that wants to happen on a screen: rewards, banners, things
/// that grow, steps of the tutorial. The most urgent comes first, equal ones in the order in which
/// they came; what runs is never interrupted. It begins when the display data is there.
///
/// Whatever becomes of a task, it must release its handle: all others wait for that.
class AsyncScreenTasksQueue final : public IAsyncQueue {
public:
    explicit AsyncScreenTasksQueue(Inject in);

    void register_(const Ref<IAsyncQueueTask>& task) override;
    Ref<ITrigger> isWorking() const { return isWorking_; }
    /// Nothing begins any more. What the end of the game breaks off would let the next thing start.
    void stop() { stopped_ = true; }

    /// What runs and what waits, a line each.
    std::string statusAsText() const;
    std::string toString() const override;

private:
    void startNext();

    Ref<ILogger> logger_;
    std::vector<Ref<IAsyncQueueTask>> waiting_;
    Ref<IAsyncQueueTask> running_;
    const Ref<Trigger> isWorking_ = make<Trigger>();
    bool stopped_ = false;
    Chain chain_;
};
using IAsyncScreenTasksQueue = AsyncScreenTasksQueue;

/// Starts a task. One that throws is reported and counts as done: nobody waits for it for ever.
void startOrSkip(IAsyncQueueTask& task, const Ref<ISuspended>& done);

}  // namespace model::display
