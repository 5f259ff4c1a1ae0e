/*
 * Holds what sets the kinds of items apart: how decor is counted, how boosters are priced, taken
 * and offered, and how a countable item is used up. Each `showBuyConfirm` here passes its purchase
 * to `askAs`, and they differ only in the category they ask as.
 */
#include "player/model/inventory/inventory_items.h"

#include "player/model/inventory/inventory_contexts.h"
#include "services/model/dataStorage/data_storage.h"
#include "utils/workflow/finally.h"

namespace model::inventory {

// The notice serves as a question: listeners write into `count`, which is read back after the
// call. With no answer it stays 0.
int DecorInventoryItem::amount() const {
    DecorCount count{*asset()};
    injector().get<NtfRequestDecorCount>()->call(count);
    return count.amount;
}

Ref<IBuyRequest> DecorInventoryItem::showBuyConfirm(const Purchase& purchase) {
    return askAs(asset()->category(), purchase);
}

Ref<IBuyRequest> OtherInventoryItem::showBuyConfirm(const Purchase& purchase) {
    return askAs(asset()->category(), purchase);
}

// ---- Boosters.

int GameBonusInventoryItem::price() const {
    return bonus_.price()->sellable() ? bonus_.price()->amount() : 0;
}

void GameBonusInventoryItem::take() {
    if (!take(1, make<UsePowerupContext>())) throw Error("There is no " + name() + " left");
}

void GameBonusInventoryItem::offer(Object* owner, std::function<void()> onBought) {
    buy(*injector().get<IInventoryExchange>(), 1)
        ->handle(owner, [onBought](inventoryExchange::IPurchaseResult& result) {
            if (result.success()) onBought();
        });
}

Ref<IBuyRequest> GameBonusInventoryItem::showBuyConfirm(const Purchase& purchase) {
    return askAs(InventoryCategory::GAME_BONUS, purchase);
}

// A pack is picked by its provider, so its own category may be another; it asks as boosters do all
// the same.
Ref<IBuyRequest> PowerupPackInventoryItem::showBuyConfirm(const Purchase& purchase) {
    return askAs(InventoryCategory::GAME_BONUS, purchase);
}

// ---- What is used up.

void CountableInventoryItem::initBindings() {
    const auto update = [this] { setCanUsed(amount() > 0); };
    propertyChangedSignal().add(this, update);
    update();
}

// With none left this does nothing. `save` is declared after `together`, so it releases the
// transaction while that is still held, even if taking or using throws.
void CountableInventoryItem::useItem() {
    if (amount() == 0) return;
    const auto together = storage().beginTransaction(this);
    const Finally save([&] { together->release(); });
    take(1, make<UseInventoryItemContext>(*asset()));
    InventoryItem::useItem();
}

}  // namespace model::inventory
