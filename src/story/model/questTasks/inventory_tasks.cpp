/*
 * Counts what the player owns, uses and brews. Use and brewing are counted as events, while the
 * amount owned and the number of items in use are read anew on each change, so that progress can
 * also fall. The helpers mostly lead to the item in the store; owning an item leaves the choice to
 * the record's target, and brewing leads to the cauldron.
 */
#include "story/model/questTasks/inventory_tasks.h"

#include <algorithm>

#include "cauldron/model/inventoryRecipes/recipe.h"
#include "player/model/inventory/inventory_item.h"
#include "story/model/questTasksHelper/inventory_helpers.h"
#include "story/model/questTasksHelper/inventory_item_from_store.h"
#include "utils/template/template_matcher.h"

namespace model::questTasks {

void UseInventoryItemTask::initListening(Object* listener) {
    service<inventory::NtfInventoryItemUsed>()->add(listener,
                                                    [this](inventory::IInventoryItem& used) {
                                                        // Assets are compared by identity, so only the very
                                                        // asset that the record resolved counts.
                                                        if (used.asset() == record().item)
                                                            incrementTaskProgress();
                                                    });
}

UseInventoryItemTask::Helper UseInventoryItemTask::createHelper() {
    return injector().create<questTasksHelper::InventoryItemFromStore>(
        record().item->itemInstance());
}

// Progress mirrors the amount owned: going from 5 to 3 while the task listens lowers it to 3.
void HaveInventoryItemTask::initListening(Object* listener) {
    const auto update = [this] { setTaskProgress(record().item->itemInstance()->amount()); };
    watch(listener, *record().item->itemInstance(), "amount", update);
    update();
}

HaveInventoryItemTask::Helper HaveInventoryItemTask::createHelper() {
    return record().target->createHelper(record().item->image(), record().targetName, injector());
}

MakeInventoryItemUsedAsset::MakeInventoryItemUsedAsset(assets::IAssetsContainer& container,
                                                       XmlElement& element)
    : QuestTaskAsset(container, element) {
    // The pattern is matched against the item names once, when the record is built; the task and
    // its helper then share this fixed list.
    const auto fits = templateMatcher(getFirst("item"));
    for (const auto& each : env().injector().get<inventory::InventoryItemAssetsList>()->list()) {
        if (fits(each->name())) items_.push_back(each);
    }
    if (items_.empty()) env().warn("no items for task {0}", {questTaskLocationPath()});
}

void MakeInventoryItemUsedTask::initListening(Object* listener) {
    const auto update = [this] {
        // Recounts the whole family on every change: with three items of which two are in use,
        // progress is 2, and it drops to 1 when one is put away.
        setTaskProgress(static_cast<int>(std::ranges::count_if(
            record().items(), [](const auto& each) { return each->itemInstance()->isUsed(); })));
    };
    for (const auto& each : record().items())
        watch(listener, *each->itemInstance(), "isUsed", update);
    update();
}

MakeInventoryItemUsedTask::Helper MakeInventoryItemUsedTask::createHelper() {
    using questTasksHelper::InventoryItemFromStore;
    // A pattern that fits nothing leaves no front() to take, so there is no helper.
    if (record().items().empty()) return nullptr;
    const auto item = record().items().front()->itemInstance();
    // The purchase is followed through only if the record forces it and the player has none of the
    // first item. Otherwise the helper gets an empty follow-up.
    const bool buys = record().forcedHelper && item->amount() == 0;
    return injector().create<InventoryItemFromStore>(
        item, false,
        buys ? InventoryItemFromStore::buyDecor(injector())
             : InventoryItemFromStore::PointerFollowUp());
}

void ProduceRecipeTask::initListening(Object* listener) {
    recipe()->onProduced().add(listener, [this] { incrementTaskProgress(); });
    // A recipe that is already done may give no further signal, so the whole total is added at
    // once.
    if (recipe()->allDone()) incrementTaskProgress(progressTotal());
}

ProduceRecipeTask::Helper ProduceRecipeTask::createHelper() {
    return injector().create<questTasksHelper::CauldronHelper>(recipe());
}

// Throws instead of returning null, so callers use the result unchecked. The message joins the
// task's path and the recipe name.
Ref<inventoryRecipes::IRecipe> ProduceRecipeTask::recipe() const {
    const auto found = service<inventoryRecipes::IRecipes>()->getRecipe(record().recipe);
    if (!found) throw NoMatchError(record().questTaskLocationPath() + ": " + record().recipe);
    return found;
}

}  // namespace model::questTasks
