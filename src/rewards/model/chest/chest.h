#pragma once

#include <vector>

#include "home/model/decor/decor.h"
#include "platform/core/observable.h"
#include "player/model/inventory/inventory_item_asset.h"

namespace model::dataStorage {
class DataStorage;
struct UserChestSlotRecord;
}  // namespace model::dataStorage
namespace model::inventory {
class NtfRequestDecorCount;
}
namespace model::profile {
class IProfilePropertyScale;
}

namespace model::chest {

class ChestSlot;
using IChestSlot = ChestSlot;

/// A slot has come; the chest counts it right after.
class NtfChestSlotAdded final : public Notice<IChestSlot&> {};
/// A slot has gone; the chest counts it no longer.
class NtfChestSlotRemoved final : public Notice<IChestSlot&> {};

/// A place for one piece of decor: a row of the player's table `UserChestSlot`. Tells of
/// "itemClass".
class ChestSlot final : public ObservableObject {
public:
    ChestSlot(Inject in, Ref<dataStorage::UserChestSlotRecord> row);
    void init() override;

    /// What lies in it, or null.
    const Ref<inventory::InventoryItemAsset>& itemClass() const { return item_; }
    /// Null empties it.
    void put(const Ref<inventory::InventoryItemAsset>& item);

    const Ref<dataStorage::UserChestSlotRecord>& row() const { return row_; }
    const PropertyTable* properties() const override;

protected:
    void onDestroy() override;

private:
    void read();

    const Ref<dataStorage::UserChestSlotRecord> row_;
    const Ref<inventory::InventoryItemAssetsList> items_;
    const Ref<NtfChestSlotAdded> added_;
    const Ref<NtfChestSlotRemoved> removed_;
    Ref<inventory::InventoryItemAsset> item_;
};

// ---- What the player does with it.

/// He has dropped a piece of decor onto the chest.
class NtfDecorPlacedIntoChest final : public Notice<decor::IDecor&> {};
/// There was no slot for the piece; it stays where it is.
class NtfDecorPlacedIntoFullChest final : public Notice<decor::IDecor&> {};
/// The piece lies in the chest. This isn't sent for premium decor.
class NtfDecorPlacedIntoChestSuccessfully final : public Notice<decor::IDecor&> {};
/// He wants it back in his home.
class NtfChestSlotExtractClicked final : public Notice<IChestSlot&> {};
/// He wants to sell it.
class NtfChestSlotSellClicked final : public Notice<IChestSlot&> {};

/// The chest in which the player keeps decor that he doesn't want to see at the moment. It has as
/// many slots as his scale "chest_size" says, and never loses what lies in one.
class Chest final : public virtual Object {
public:
    explicit Chest(Inject in);
    void init() override;

    const std::vector<Ref<IChestSlot>>& slots() const { return slots_; }
    bool hasEmptySlot() const { return firstEmptySlot() != nullptr; }
    /// Null when all are full.
    Ref<IChestSlot> firstEmptySlot() const;
    const Ref<ObservableValue<int>>& filledChestSlots() const { return filled_; }
    /// Whether the player can have one more.
    bool canGrow() const;

protected:
    void onDestroy() override;

private:
    void add(const Ref<dataStorage::UserChestSlotRecord>& row);
    void remove(const Ref<IChestSlot>& slot);
    /// Has as many slots as the scale says.
    void resize();

    Injector& injector_;
    Ref<dataStorage::DataStorage> storage_;
    Ref<profile::IProfilePropertyScale> size_;
    Ref<inventory::NtfRequestDecorCount> count_;
    std::vector<Ref<IChestSlot>> slots_;
    const Ref<ObservableValue<int>> filled_ = make<ObservableValue<int>>();
};
using IChest = Chest;

class ChestConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::chest
