#pragma once

#include <functional>

#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "story/model/quests/quest.h"

namespace model::quests {

/// Plays the cut scenes with which quests start and end: at home, in their turn among all else that
/// is shown there. One whose turn comes while the player is away waits for his return.
class QuestScenes final : public virtual Object {
public:
    explicit QuestScenes(Inject in)
        : queue_(in), atHome_(in.get<view::IActiveScreenTriggerFabric>()->getTrigger("home")) {}

    /// It is left out when it is no longer `wanted` by then.
    void play(Ref<diary::IDialog> dialog, const QuestEventsOrder* order,
              Ref<ITrigger> wanted = StaticTrigger::TRUE, std::function<void()> onSeen = {});

private:
    class Scene;

    void queueAtHome(const Ref<Scene>& scene);

    Ref<display::IAsyncScreenTasksQueue> queue_;
    Ref<ITrigger> atHome_;
};

}  // namespace model::quests
