#pragma once

#include <deque>
#include <vector>

#include "platform/core/context.h"
#include "player/model/inventory/inventory_item_asset.h"
#include "utils/binding/notify_property_changed.h"
#include "utils/trigger/trigger.h"

namespace model::inventory {
class InventoryItemChangedResult;
}

namespace model::foodBoard {

using Food = inventory::InventoryItemAsset;

/// A place on the table. Tells of "item", "isEmpty" and "isSuspended".
class FoodSlot final : public ObservableObject {
public:
    void init() override;

    /// What lies there, or null.
    const Ref<Food>& item() const { return item_; }
    bool isEmpty() const { return !item_; }

    /// For as long as it is dragged.
    Ref<ISuspended> suspendItem() { return held_->suspend(this); }
    bool isSuspended() const { return held_->triggerValue(); }

    /// It was eaten or sold. An empty place is an error.
    void spend();
    /// For the table only.
    void put(const Ref<Food>& item);

    const PropertyTable* properties() const override;

private:
    Ref<Food> item_;
    const Ref<SuspendedTrigger> held_ = make<SuspendedTrigger>(true);
};
using IFoodSlot = FoodSlot;

/// The table at home on which the food lies that the player has bought or was given. It isn't
/// saved. What he was given while the table is full waits for a free place. Tells of "isEmpty" and
/// "slotsCount".
class FoodBoard final : public ObservableObject {
public:
    explicit FoodBoard(Inject in);
    void init() override;

    /// Always the same seven.
    const std::vector<Ref<IFoodSlot>>& slots() const { return slots_; }
    bool isEmpty() const { return slotsCount() == 0; }
    /// How many are in use.
    int slotsCount() const;

    const PropertyTable* properties() const override;

private:
    IFoodSlot* freeSlot() const;
    void take(const Ref<Food>& food);
    void slotChanged();

    Injector& injector_;
    std::vector<Ref<IFoodSlot>> slots_;
    std::deque<Ref<Food>> waiting_;
    bool wasEmpty_ = true;
};
using IFoodBoard = FoodBoard;

/// The player sells the whole table: all food flies to the basket.
class NtfFoodItemsSellStarted final : public Notice<> {};
/// One food of a sold table has arrived in the basket: the time to pay for it and to take it from
/// the table. Food that the player drags there himself is paid without this signal.
class NtfFoodItemSold final : public Notice<IFoodSlot&> {};

}  // namespace model::foodBoard
