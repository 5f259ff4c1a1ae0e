#pragma once

#include "player/model/inventory/inventory_item_asset.h"
#include "player/model/inventoryExchange/buy_request.h"
#include "utils/binding/notify_property_changed.h"

namespace model::inventory {

using inventoryExchange::IBuyRequest;
using inventoryExchange::IInventoryExchange;
using script::EventContext;

/// What the player has of one thing, and what he can do with it. Tells of each of its properties
/// under that name.
class IInventoryItem : public virtual INotifyPropertyChanged {
public:
    virtual const Ref<InventoryItemAsset>& asset() const = 0;

    virtual int amount() const = 0;
    /// The player hasn't reached its level yet.
    virtual bool locked() const = 0;
    /// Whether the player knows of the item: he is shown it even while he has none.
    virtual bool exists() const = 0;
    virtual bool canBuy() const = 0;
    virtual bool canUsed() const = 0;
    virtual bool isUsed() const = 0;
    virtual bool isRightLocation() const = 0;

    /// `give` and `take` return whether they did it. All listeners have been told by then.
    virtual bool give(int count, const EventContext& context) = 0;
    virtual bool take(int count, const EventContext& context) = 0;
    virtual void useItem() = 0;

    /// Buys the item. Some kinds of items ask the player first.
    Ref<IBuyRequest> buy(IInventoryExchange& exchange, int count) {
        return buyWithCustomDescription(exchange, count, asset()->description());
    }
    virtual Ref<IBuyRequest> buyWithCustomDescription(IInventoryExchange& exchange, int count,
                                                      const Ref<text::ITextItem>& description) = 0;
    /// Buys the item without asking the player.
    virtual Ref<IBuyRequest> buyRequest(IInventoryExchange& exchange, int count) = 0;
};

/// Some of an item came or went.
class InventoryItemChangedResult final : public virtual Object {
public:
    InventoryItemChangedResult(Ref<IInventoryItem> item, int changed, EventContext context)
        : item_(std::move(item)), changed_(changed), context_(std::move(context)) {}

    const Ref<IInventoryItem>& inventoryItem() const { return item_; }
    /// Negative for what was taken.
    int changed() const { return changed_; }
    const EventContext& context() const { return context_; }

private:
    const Ref<IInventoryItem> item_;
    const int changed_;
    const EventContext context_;
};
using IInventoryItemChangedResult = InventoryItemChangedResult;

class NtfInventoryItemGived final : public Notice<IInventoryItemChangedResult&> {};
class NtfInventoryItemTaked final : public Notice<IInventoryItemChangedResult&> {};
class NtfInventoryItemUsed final : public Notice<IInventoryItem&> {};

}  // namespace model::inventory
