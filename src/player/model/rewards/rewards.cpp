/*
 * Counts an item by sending its "give" commands back to this same object, once for each unit.
 */
#include "player/model/rewards/rewards.h"

#include "player/model/inventory/inventory_item_asset.h"

namespace model::rewards {

void Rewards::giveInventoryItem(const Ref<inventory::InventoryItemAsset>& item, int amount,
                                const EventContext& context) {
    // Items given by the script come back through this method, so they are counted too. An amount
    // of zero or less adds nothing.
    for (int unit = 0; unit < amount; ++unit) {
        item->script()->applyRewards("give", *this, injector_, context);
    }
}

}  // namespace model::rewards
