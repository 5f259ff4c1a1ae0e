#pragma once

#include <array>

#include "platform/core/context.h"
#include "player/model/inventory/inventory_item_asset.h"
#include "screens/model/gameNotify/notify_group.h"

namespace model::inventoryNotify {

using gameNotify::INotifyGroupView;
using inventory::InventoryCategory;
using inventory::InventoryItemAsset;

/// The "new" badges of the store: what a level has unlocked and the player hasn't looked at yet.
/// Only food, plants, decor and premium decor have them; for other things nothing happens.
class InventoryNotify final : public virtual Object {
public:
    explicit InventoryNotify(Inject in);

    const Ref<INotifyGroupView>& unlockedFood() const { return groups_[0]; }
    const Ref<INotifyGroupView>& unlockedPlants() const { return groups_[1]; }
    const Ref<INotifyGroupView>& unlockedDecor() const { return groups_[2]; }
    const Ref<INotifyGroupView>& unlockedPremium() const { return groups_[3]; }

    bool isMarker(const InventoryItemAsset& asset) const;
    /// By the order of the store's tabs: 1 food, 2 plants, 3 decor, 4 premium.
    bool isMarkedTab(int tabOrder) const;

    void markUnlockedInventoryItem(const InventoryItemAsset& asset);
    void inventoryItemViewed(const InventoryItemAsset& asset);
    /// Takes the badges of a whole category away: the player has looked at it.
    void markCategoryUnlocked(const InventoryCategory* category);

private:
    gameNotify::INotifyGroup* groupOf(const InventoryCategory* category) const;

    /// In the order of the tabs.
    std::array<Ref<gameNotify::INotifyGroup>, 4> groups_;
};
using IInventoryNotify = InventoryNotify;

class InventoryNotifyConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::inventoryNotify
