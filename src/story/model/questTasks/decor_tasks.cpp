/*
 * Follows one decor for a task: when a piece of it is added or removed, count() reads how many the
 * player has and turns that into progress.
 */
#include "story/model/questTasks/decor_tasks.h"

#include "home/model/decor/decor_list.h"
#include "player/model/inventory/inventory_item.h"
#include "story/model/questTasksHelper/inventory_item_from_store.h"

namespace model::questTasks {

void PlaceDecorTask::initListening(Object* listener) {
    const auto changed = [this](decor::IDecor& decor) {
        if (decor.name() == record().item->name()) count();
    };
    service<decor::NtfDecorAdded>()->add(listener, changed);
    service<decor::NtfDecorRemoved>()->add(listener, changed);
}

void PlaceDecorTask::count() {
    // In the home and in the chest.
    const int amount = record().item->itemInstance()->amount();
    // Here progress follows the amount, down as well as up.
    if (!record().discrete) return setTaskProgress(amount);
    // The stored amount is the highest seen. With 2 stored, a third piece writes 3 and adds one
    // step; removing it and adding it again adds nothing. A jump from 1 to 4 is one step too.
    if (amount <= storage()->readIntDef("amount", 0)) return;
    storage()->writeInt("amount", amount);
    incrementTaskProgress();
}

PlaceDecorTask::Helper PlaceDecorTask::createHelper() {
    using questTasksHelper::InventoryItemFromStore;
    return injector().create<InventoryItemFromStore>(
        record().item->itemInstance(), record().detailedHelper,
        record().forcedHelper ? InventoryItemFromStore::buyDecor(injector())
                              : InventoryItemFromStore::PointerFollowUp());
}

}  // namespace model::questTasks
