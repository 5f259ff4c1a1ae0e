/*
 * Registers the kinds of quest task, and the payer of what dropped for a task. configure() binds
 * each `type` name to a factory that builds both the record and the live task of one kind. The
 * payer works on its own, later: it finds the record by the path in the claim, then pays through
 * the running task or, without one, through the record.
 */
#include "story/model/questTasks/quest_tasks_config.h"

#include "story/model/questTasks/board_tasks.h"
#include "story/model/questTasks/decor_tasks.h"
#include "story/model/questTasks/drop_tasks.h"
#include "story/model/questTasks/home_tasks.h"
#include "story/model/questTasks/inventory_tasks.h"
#include "story/model/questTasks/level_tasks.h"
#include "story/model/questTasks/pet_tasks.h"
#include "story/model/questTasks/quest_flow_tasks.h"
#include "story/model/questTasks/social_tasks.h"
#include "story/model/questTasks/win_in_a_row_task.h"
#include "story/model/quests/quest_assets.h"

namespace model::questTasks {
namespace {

/// Pays what dropped for a task. Its quest may be closed by now.
class TaskDropPayer final : public drop::IDropClaimPayer {
public:
    explicit TaskDropPayer(Inject in) : injector_(in.injector()) {}
    void pay(const drop::DropClaim& claim, const drop::EventContext& context) override {
        // The claim's name is the task's path, "bunch/quest/task". If it leads to no drop record,
        // nothing is paid.
        const auto record = cast<DropAsset>(
            injector_.get<quests::QuestBunchAssetsList>()->getQuestTaskAssetFromAssetLocationPath(
                claim.name, /*safe=*/true));
        if (!record) return;
        // A task has an instance only while its quest runs, so this is asked before the instance
        // is fetched.
        const auto task = record->hasInstance() ? cast<DropTask>(record->taskInstance()) : nullptr;
        task ? task->take(context) : record->give(context);
    }

private:
    Injector& injector_;
};

}  // namespace

template <class Task>
void QuestTasksConfig::kind(const char* type) {
    // `Task::Asset` comes from TaskOf or, as in DoneTask, from the task itself. So "completeQuest"
    // gets a TaskFactory of CompleteQuestTask and CompleteQuestAsset. One factory serves all tasks
    // of its type, which works because it keeps no state.
    map<ITaskFactory>(type).toSingleton<TaskFactory<Task, typename Task::Asset>>();
}

void QuestTasksConfig::configure() {
    // These names are what the quest file writes as `type`. A name changed here alone leaves the
    // elements that still use the old one without their kind.
    kind<ChooseInteriorTask>("chooseInterior");
    kind<CollectComponentTask>("collectComponent");
    kind<CollectItemTask>("collectItem");
    kind<CompleteQuestTask>("completeQuest");
    kind<ConnectToSocialNetworkTask>("connectToSocialNetwork");
    kind<CreateMatch3ItemTask>("createMatch3Item");
    kind<DoneTask>("done");
    kind<DropTask>("drop");
    kind<FaultGameTask>("faultGame");
    kind<GetDropTask>("getDrop");
    kind<FeedTask>("feed");
    kind<FulfillWishTask>("fulfillWish");
    kind<HaveInventoryItemTask>("haveInventoryItem");
    kind<HiddenObjectTask>("hiddenObject");
    kind<LevelUpTask>("levelUp");
    kind<MakeGiftTask>("makeGift");
    kind<MakeInventoryItemUsedTask>("makeInventoryItemUsed");
    kind<OpenLocationTask>("openLocation");
    kind<PlaceDecorTask>("placeDecor");
    kind<ProduceRecipeTask>("produceRecipe");
    kind<PropertyScaleTask>("propertyScale");
    kind<PutToSleepTask>("putToSleep");
    kind<ReachLevelTask>("reachLevel");
    kind<ReachLocationPowerTask>("reachLocationPower");
    kind<TakeFruitTask>("takeFruit");
    kind<UseInventoryItemTask>("useInventoryItem");
    kind<UsePowerupTask>("usePowerup");
    kind<VisitFriendTask>("visitFriend");
    kind<WinInARowTask>("winInARow");
    kind<WinMatch3Task>("winMatch3");
    // The payer keeps nothing but the injector, so it need not be a singleton: any instance finds
    // the same record and task.
    map<drop::IDropClaimPayer>(DropTask::CLAIM).toType<TaskDropPayer>();
}

}  // namespace model::questTasks
