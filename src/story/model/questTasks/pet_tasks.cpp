/*
 * Follows the care of the pet: meals, wishes, sleep and the value of a named scale. Some tasks
 * first change the pet's state so that they can be done: feeding can empty the "fed" scale and add
 * cravings, and sleep lowers the energy. FeedAsset decides which food counts, and the task, its
 * cravings and its helper all rely on that. Cravings last only as long as the listening.
 */
#include "story/model/questTasks/pet_tasks.h"

#include "data/ui.h"
#include "datafiles/model/text/text_storage.h"
#include "pet/model/character/food_eaten.h"
#include "pet/model/characterWishes/character_wishes.h"
#include "pet/model/profile/feeding.h"
#include "player/model/flags/flags.h"
#include "player/model/inventory/inventory.h"
#include "story/model/questTasksHelper/inventory_item_from_store.h"
#include "story/model/questTasksHelper/pet_helpers.h"
#include "utils/trigger/trigger_handler.h"

namespace model::questTasks {

using inventory::FoodInventoryItemAsset;
using profile::IProfilePropertyScale;

// ---- Feeding.

FeedAsset::FeedAsset(assets::IAssetsContainer& container, XmlElement& element)
    : QuestTaskAsset(container, element),
      item(assetFromStorage<inventory::InventoryItemAssetsList, FoodInventoryItemAsset>(
          "item", Ref<FoodInventoryItemAsset>())),
      effect(findFirst("effect") ? getFirstEnum<inventory::FoodEffect>("effect") : nullptr),
      forced(getFirstBool("forced", true)),
      forcedHelper(getFirstBool("forcedHelper", false)) {}

// An item overrides the effect and is compared by address. With neither set, any food is wanted.
bool FeedAsset::wants(const FoodInventoryItemAsset& food) const {
    if (item) return &food == item.get();
    return !effect || food.foodEffect() == effect;
}

// An empty result has two sources: a record that accepts any food, or an effect that no listed
// food has. Callers can't tell them apart; both mean no craving and no helper.
std::vector<Ref<FoodInventoryItemAsset>> FeedAsset::foods() const {
    if (item) return {item};
    if (!effect) return {};
    std::vector<Ref<FoodInventoryItemAsset>> found;
    const auto inventory = env().injector().get<inventory::IInventory>();
    for (const auto& each : inventory->listByCategory(inventory::InventoryCategory::FOOD)) {
        // Relies on each item in the FOOD category having a food asset, since the result is
        // dereferenced at once.
        const auto food = cast<FoodInventoryItemAsset>(each->asset());
        if (wants(*food)) found.push_back(food);
    }
    return found;
}

FeedTask::Helper FeedTask::createHelper() {
    using questTasksHelper::InventoryItemFromStore;
    const auto foods = record().foods();
    if (foods.empty()) return nullptr;
    // The helper leads to the first of the accepted foods only, though any of them counts when
    // eaten.
    return injector().create<InventoryItemFromStore>(
        foods.front()->itemInstance(), false,
        record().forcedHelper ? InventoryItemFromStore::feedCharacter(injector())
                              : InventoryItemFromStore::PointerFollowUp());
}

void FeedTask::initListening(Object* listener) {
    // Runs at each start of listening, not just the first, so the scale is emptied and the
    // cravings are added again then.
    if (record().forced) makeHungry();
    service<character::NtfFoodEaten>()->add(listener, [this](FoodInventoryItemAsset& food) {
        if (record().wants(food)) incrementTaskProgress();
    });
}

void FeedTask::makeHungry() {
    const auto fed = service<IProfilePropertyScale>("fed");
    fed->setValue(fed->min());
    // Only a sleeping pet has its energy filled; one that is awake keeps what it has.
    if (service<flags::IFlag>("character_sleeping")->triggerValue()) {
        const auto energy = service<IProfilePropertyScale>("energy");
        energy->setValue(energy->max());
    }
    const auto tastes = service<profile::IFoodPreferences>();
    // Each handle is kept so that destroyListening() can take back just the preferences added
    // here.
    for (const auto& each : record().foods()) cravings_.push_back(tastes->addToPreferences(*each));
}

// The list is emptied before the handles are released, so a second call has nothing left to
// release.
void FeedTask::destroyListening() {
    for (const Ref<ISuspended>& each : std::exchange(cravings_, {})) each->release();
}

// ---- Wishes.

void FulfillWishTask::initListening(Object* listener) {
    service<characterWishes::ICharacterWishes>()->onWishCompleted.add(
        listener, [this] { incrementTaskProgress(); });
}

Ref<text::ITextItem> FulfillWishTask::taskText() const {
    return data::Ui::quest_task_fulfillWish_description_text(*service<text::ITextStorage>());
}

FulfillWishTask::Helper FulfillWishTask::createHelper() {
    return injector().create<questTasksHelper::WishHelper>();
}

// ---- Sleep.

void PutToSleepTask::initPermListening() {
    const auto energy = service<IProfilePropertyScale>("energy");
    // A completed task leaves the energy alone; otherwise the pet would be tired out again
    // whenever this ran.
    if (!completed()) energy->setValue(energy->min());
    hold(make<TriggerHandler>(service<flags::IFlag>("character_sleeping"), [this](bool asleep) {
        // Waking up is ignored, so progress once given isn't taken back here.
        if (asleep) setTaskProgress(progressTotal());
    }));
}

PutToSleepTask::Helper PutToSleepTask::createHelper() {
    return injector().create<questTasksHelper::SofaHelper>();
}

// ---- Any scale.

PropertyScaleAsset::PropertyScaleAsset(assets::IAssetsContainer& container, XmlElement& element)
    : QuestTaskAsset(container, element),
      scale(getFirst("scale")),
      cmp(getFirstEnum<Comporator>("cmp")),
      value(getFirstNumber("value")) {}

void PropertyScaleTask::initListening(Object* listener) {
    const auto scale = service<IProfilePropertyScale>(record().scale);
    // Adds one each time the comparison holds, not only when it starts to hold. If the record asks
    // for at least 50, updates to 40, 55 and 60 add 2.
    const auto test = [this, &scale = *scale] {
        if (record().cmp->apply(scale.value(), record().value)) incrementTaskProgress();
    };
    scale->propertyChangedSignal().add(listener, test);
    // A scale that already meets the condition counts once right away, without waiting for a
    // change.
    test();
}

}  // namespace model::questTasks
