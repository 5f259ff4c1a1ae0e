#pragma once

#include "player/model/inventory/inventory_item_asset.h"
#include "services/model/journal/event_context.h"

namespace model::inventory {

// Why items, and the coins for them, come and go. A cause travels on through all that it sets off:
// what comes out of a pack that was bought says that the pack was bought.

class BuyInventoryItemContext final : public journal::IEventContext {
public:
    explicit BuyInventoryItemContext(const InventoryItemAsset& item)
        : IEventContext("buy_inventory_item", {{"item", item.name()}}) {}
};

class UseInventoryItemContext final : public journal::IEventContext {
public:
    explicit UseInventoryItemContext(const InventoryItemAsset& item)
        : IEventContext("use_inventory_item", {{"item", item.name()}}) {}
};

class SellInventoryItemContext final : public journal::IEventContext {
public:
    explicit SellInventoryItemContext(const InventoryItemAsset& item)
        : IEventContext("sell_inventory_item", {{"item", item.name()}}) {}
};

/// A booster was used on the board. The journals know it by this spelling.
class UsePowerupContext final : public journal::IEventContext {
public:
    UsePowerupContext() : IEventContext("use_poweup") {}
};

}  // namespace model::inventory
