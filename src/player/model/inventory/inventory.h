#pragma once

#include <vector>

#include "board/powerups/booster_item.h"
#include "platform/core/context.h"
#include "utils/binding/notify_property_changed.h"
#include "utils/package.h"

namespace model::dataStorage {
class DataStorage;
struct UserInventoryRecord;
}  // namespace model::dataStorage
namespace model::profile {
class IProfilePropertyScale;
}

namespace model::inventory {

class GameBonusInventoryItemAsset;

/// The boosters of one kind that the player has: a row of his table `UserInventory`, as long as he
/// has any.
class GameBonusInventoryItem final : public view::games::IBoosterItem, public ObservableObject {
public:
    GameBonusInventoryItem(Inject in, Ref<GameBonusInventoryItemAsset> asset);
    void init() override;

    const GameBonusInventoryItemAsset& asset() const { return *asset_; }
    const std::string& name() const override;
    match3::BonusType type() const override;
    int price() const override;

    bool locked() const override;
    int unlockLevel() const override;
    int amount() const override;

    /// A negative count is an error, and so is taking more than there are.
    void give(int count);
    void take(int count);
    void take() override { take(1); }

    const PropertyTable* properties() const override;

private:
    Ref<dataStorage::UserInventoryRecord> findRow() const;
    void change(int count, int sign);

    Ref<GameBonusInventoryItemAsset> asset_;
    Ref<dataStorage::DataStorage> storage_;
    Ref<profile::IProfilePropertyScale> level_;
};

/// All that the player can own, in the order of inventory.xml.
class Inventory final : public virtual Object {
public:
    explicit Inventory(Inject in) : injector_(in.injector()) {}
    void init() override;

    const std::vector<Ref<GameBonusInventoryItem>>& list() const { return items_; }

private:
    void giveStockOnce(GameBonusInventoryItem& item);

    Injector& injector_;
    std::vector<Ref<GameBonusInventoryItem>> items_;
};
using IInventory = Inventory;

class InventoryConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::inventory
