#pragma once

#include <string_view>
#include <unordered_map>
#include <vector>

#include "platform/core/context.h"
#include "player/model/inventory/inventory_item.h"

namespace model::inventory {

/// All that the player can own: one live item for each record of inventory.xml, in its order. It
/// can be asked for once the profile is there.
class Inventory final : public virtual Object {
public:
    using Items = std::vector<Ref<IInventoryItem>>;

    explicit Inventory(Inject in) : injector_(in.injector()), logger_(in) {}
    void init() override;

    const Items& list() const { return items_; }
    /// Null for a record of another file.
    Ref<IInventoryItem> getItem(const InventoryItemAsset& asset) const;
    Items listByCategory(const InventoryCategory* category) const;
    Items listByProvider(std::string_view provider) const;
    /// The boosters, as a board knows them.
    std::vector<Ref<match3::IGameBonus>> gameBonuses() const;

protected:
    void onDestroy() override;

private:
    Ref<IInventoryItem> create(const Ref<InventoryItemAsset>& asset) const;

    Injector& injector_;
    Ref<ILogger> logger_;
    Items items_;
    std::unordered_map<const InventoryItemAsset*, IInventoryItem*> byAsset_;
};
using IInventory = Inventory;

class InventoryConfig final : public Config {
public:
    using Config::Config;
    void configure() override;

private:
    template <class Item, class Asset>
    void mapCategory(const InventoryCategory* category);
};

}  // namespace model::inventory
