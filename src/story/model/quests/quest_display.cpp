/*
 * Lets a quest count for badges once it is completed or closed itself, or once at least one of its
 * tasks is.
 */
#include "story/model/quests/quest_display.h"

#include <algorithm>

#include "story/model/questTasks/quest_task.h"

namespace model::quests {

bool SomeTaskCompleted::check(const IQuest& quest) const {
    if (quest.closedStatus()->triggerValue() || quest.completedStatus()->triggerValue())
        return true;
    return std::ranges::any_of(quest.tasks(), [](const Ref<questTasks::IQuestTask>& task) {
        return task->completed() || task->closedStatus()->triggerValue();
    });
}

}  // namespace model::quests
