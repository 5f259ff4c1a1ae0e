#include "story/model/questTasks/quest_tasks_config.h"

#include "story/model/questTasks/board_tasks.h"
#include "story/model/questTasks/inventory_tasks.h"
#include "story/model/questTasks/level_tasks.h"
#include "story/model/questTasks/quest_flow_tasks.h"
#include "story/model/questTasks/win_in_a_row_task.h"

namespace model::questTasks {

template <class Task>
void QuestTasksConfig::kind(const char* type) {
    map<ITaskFactory>(type).toSingleton<TaskFactory<Task, typename Task::Asset>>();
}

void QuestTasksConfig::configure() {
    kind<CollectComponentTask>("collectComponent");
    kind<CollectItemTask>("collectItem");
    kind<CompleteQuestTask>("completeQuest");
    kind<CreateMatch3ItemTask>("createMatch3Item");
    kind<DoneTask>("done");
    kind<FaultGameTask>("faultGame");
    kind<HaveInventoryItemTask>("haveInventoryItem");
    kind<LevelUpTask>("levelUp");
    kind<MakeInventoryItemUsedTask>("makeInventoryItemUsed");
    kind<ProduceRecipeTask>("produceRecipe");
    kind<ReachLevelTask>("reachLevel");
    kind<UseInventoryItemTask>("useInventoryItem");
    kind<UsePowerupTask>("usePowerup");
    kind<WinInARowTask>("winInARow");
    kind<WinMatch3Task>("winMatch3");
}

}  // namespace model::questTasks
