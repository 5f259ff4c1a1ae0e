/*
 * Turns match-3 board events into task progress. Each asset reads from XML what to count; its task
 * subscribes to a board signal, filters the event by that record and adds the result through
 * incrementTaskProgress(). Destroy plans that come outside the play phase are skipped, unless
 * destroyed blenders are wanted. Made blenders and used boosters come by signals of their own,
 * without that check.
 */
#include "story/model/questTasks/board_tasks.h"

#include <algorithm>

#include "match3/components/game_component.h"
#include "match3/destroyer/destroy_plan.h"
#include "match3/notify/match3_signals.h"
#include "match3/tasks/game_status.h"
#include "player/model/inventory/inventory_item.h"
#include "story/model/diary/dialog_assets.h"
#include "story/model/questTasksHelper/play_game_helper.h"

namespace model::questTasks {
namespace {

using match3::DestroyPlan;
using match3::GameComponentType;
using match3::GameItemType;
using match3::NtfDestroyPlanCreated;

// An empty value gives no kind, which the counts below take as no filter; only a name that is
// there goes to parse().
template <class Kind>
std::optional<Kind> kindIfNamed(const std::string& name) {
    if (name.empty()) return std::nullopt;
    return match3::parse<Kind>(name);
}

/// The sum of `count` over a plan and all plans that it sets off, but for those that don't count.
template <class Count>
int sumOverQueue(DestroyPlan& first, Count count) {
    // With counts of 4, 2 and 3 in the queue and the second plan ignored, the sum is 7, which the
    // callers add as one step.
    int sum = 0;
    for (const DestroyPlan* plan : first.getQueue()) {
        if (!ignoreDestruction(plan->destroyerType)) sum += count(*plan);
    }
    return sum;
}

}  // namespace

// ---- Pieces.

CollectItemAsset::CollectItemAsset(assets::IAssetsContainer& container, XmlElement& element)
    : QuestTaskAsset(container, element), item(kindIfNamed<GameItemType>(getFirst("item", ""))) {}

void CollectItemTask::initPermListening() {
    const auto status = service<match3::tasks::IGameStatus>();
    // The owner is the task itself, so the subscription outlives completion, and the check of
    // completed() spares the walk over the queue from then on.
    service<NtfDestroyPlanCreated>()->add(this, [this, status](DestroyPlan* plan) {
        if (!plan || !status->isPlayPhase() || completed()) return;
        incrementTaskProgress(sumOverQueue(*plan, [this](auto& each) { return countIn(each); }));
    });
}

int CollectItemTask::countIn(const DestroyPlan& plan) const {
    if (record().item) return plan.getDestroyedItemTypesCount(*record().item);
    // Without a kind the counts of all realItems are added: 3 of one and 4 of another give 7.
    int count = 0;
    for (const GameItemType each : match3::realItems)
        count += plan.getDestroyedItemTypesCount(each);
    return count;
}

// Only this kind has an animation, and the method below returns it without looking at the record,
// so ask here first.
bool CollectItemTask::hasNotifyIconCounterAnimation() const {
    return record().item == GameItemType::ITEM2;
}

Ref<displayAnimation::IDisplayAnimation> CollectItemTask::notifyIconCounterAnimation(
    displayAnimation::IDisplayAnimationsFactory& factory, const Ref<Clock>& clock) const {
    return factory.getCharacterWithClock("ui_reward_item2", clock);
}

// ---- Board objects.

CollectComponentAsset::CollectComponentAsset(assets::IAssetsContainer& container,
                                             XmlElement& element)
    : QuestTaskAsset(container, element),
      component(match3::parse<GameComponentType>(getFirst("component"))),
      hidden(kindIfNamed<match3::HiddenObjectType>(getFirst("hidden", ""))) {}

void CollectComponentTask::initListening(Object* listener) {
    const auto status = service<match3::tasks::IGameStatus>();
    service<NtfDestroyPlanCreated>()->add(listener, [this, status](DestroyPlan* plan) {
        if (!plan) return;
        if (!status->isPlayPhase() && record().component != GameComponentType::BLENDER) return;
        incrementTaskProgress(sumOverQueue(*plan, [this](auto& each) { return countIn(each); }));
    });
}

int CollectComponentTask::countIn(const DestroyPlan& plan) const {
    const Asset& wanted = record();
    // The hidden object narrows ground alone; for other components it is ignored. Of three ground
    // pieces dug away, two with the wanted object under them, 2 are counted.
    if (wanted.component != GameComponentType::GROUND || !wanted.hidden) {
        return plan.getDestroyedComponentTypesCount(wanted.component);
    }
    return static_cast<int>(std::ranges::count(
        plan.getDestroyedComponentsByType(wanted.component), *wanted.hidden,
        [](const match3::GameComponent* ground) { return ground->params().hiddenObjectType; }));
}

CollectComponentTask::Helper CollectComponentTask::createHelper() {
    const std::string tip = "collect_task_tip_" + std::string(match3::nameOf(record().component));
    // The tip's name is built from the component, so it may not exist; then the helper gets an
    // empty name.
    return injector().create<questTasksHelper::PlayGameHelper>(
        service<diary::DialogAssetsList>()->hasAsset(tip) ? tip : std::string());
}

bool CollectComponentTask::hasNotifyIconCounterAnimation() const {
    return record().component == GameComponentType::BOMB ||
           record().component == GameComponentType::BLENDER;
}

Ref<displayAnimation::IDisplayAnimation> CollectComponentTask::notifyIconCounterAnimation(
    displayAnimation::IDisplayAnimationsFactory& factory, const Ref<Clock>& clock) const {
    switch (record().component) {
        case GameComponentType::BOMB:
            return factory.getCharacterWithClock("ui_reward_bomb", clock);
        case GameComponentType::BLENDER:
            return factory.getCharacterWithClock("ui_reward_blender", clock);
        // Reached by each component that hasNotifyIconCounterAnimation() denies, so the two lists
        // must change together.
        default:
            throw NoMatchError(std::string(match3::nameOf(record().component)));
    }
}

// ---- Powerups.

CreateMatch3ItemAsset::CreateMatch3ItemAsset(assets::IAssetsContainer& container,
                                             XmlElement& element)
    : QuestTaskAsset(container, element),
      component(match3::parse<GameComponentType>(getFirst("component"))),
      item(kindIfNamed<GameItemType>(getFirst("item", ""))),
      level(getFirstInt("level", ANY_LEVEL)) {}

// The item limits thunderbolts and the level limits bombs; other components match by kind alone.
// If bombs of level 2 are wanted, one of level 1 fails, while ANY_LEVEL takes both.
bool CreateMatch3ItemAsset::wants(const match3::GameComponentParams& made) const {
    if (made.componentType != component) return false;
    if (component == GameComponentType::THUNDERBOLT) return !item || made.itemType == *item;
    if (component == GameComponentType::BOMB) return level == ANY_LEVEL || made.level == level;
    return true;
}

void CreateMatch3ItemTask::initListening(Object* listener) {
    if (record().component == GameComponentType::BLENDER) {
        service<match3::NtfGameComponentsCreated>()->add(
            listener, [this](const std::vector<Ref<match3::GameComponent>>&,
                             match3::GameObjectCreatorType by) {
                // One notification counts as 1, however many components it lists, and only if the
                // accumulator made them.
                if (by == match3::GameObjectCreatorType::ENERGY_ACCUMULATOR)
                    incrementTaskProgress();
            });
        return;
    }
    const auto status = service<match3::tasks::IGameStatus>();
    service<NtfDestroyPlanCreated>()->add(listener, [this, status](DestroyPlan* plan) {
        if (!plan || !status->isPlayPhase()) return;
        // The call already covers the whole queue, so sumOverQueue() isn't used, nor its skipping
        // of ignored destroyers. A plan that makes nothing wanted adds 0, which setTaskProgress()
        // drops as no change.
        incrementTaskProgress(static_cast<int>(
            std::ranges::count_if(plan->getAllCreatedPowerupsForAllPlansInQueue(),
                                  [this](const auto& made) { return record().wants(made); })));
    });
}

// ---- Boosters.

UsePowerupAsset::UsePowerupAsset(assets::IAssetsContainer& container, XmlElement& element)
    : QuestTaskAsset(container, element),
      item(assetFromStorage<inventory::InventoryItemAssetsList>("item", nullptr)) {}

void UsePowerupTask::initListening(Object* listener) {
    service<match3::NtfPowerupActivateComplete>()->add(listener, [this](match3::IGameBonus* bonus) {
        // A null bonus, or one that isn't an inventory item, gives null here: it still counts if
        // the record names no item, but not otherwise.
        const auto* used = dynamic_cast<inventory::IInventoryItem*>(bonus);
        if (!record().item || (used && used->asset() == record().item)) incrementTaskProgress();
    });
}

}  // namespace model::questTasks
