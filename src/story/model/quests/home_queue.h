#pragma once

#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/model/display/clounds.h"

namespace model::quests {

/// The screen's queue for those who don't know where the player is when their turn comes. What a
/// quest gives or tells waits until he is in his own home, and not in a level or at a neighbour's.
class HomeQueue final : public IAsyncQueue {
public:
    explicit HomeQueue(Inject in);

    void register_(const Ref<IAsyncQueueTask>& task) override;

private:
    class Task;

    Ref<display::IAsyncScreenTasksQueue> queue_;
    Ref<display::IClounds> clouds_;
    const Ref<ITrigger> atHome_;
};

}  // namespace model::quests
