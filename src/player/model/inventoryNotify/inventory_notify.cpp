/*
 * Keeps the badges of newly unlocked items in four notify groups, one for each badged category. A
 * handler registered with the profile services listens to the player's level and marks the items
 * whose unlock level equals it. Marks are kept under the item's name and taken away when the item
 * or its whole category has been viewed. One table ties group names, categories and tab order
 * together, and the config and the constructor both read it.
 */
#include "player/model/inventoryNotify/inventory_notify.h"

#include <algorithm>

#include "player/model/profile/property_scale.h"
#include "screens/model/gameNotify/notify_sprite.h"
#include "services/model/profile/profile_services.h"

namespace model::inventoryNotify {
namespace {

using gameNotify::INotifyGroup;

// A row's position is also the index in `groups_`, the template argument in the config and the tab
// order less one, so moving a row means changing the accessors of the header as well.
const struct {
    const char* name;
    InventoryCategory::Constant& category;
} GROUPS[] = {{"unlockedFood", InventoryCategory::FOOD},
              {"unlockedPlants", InventoryCategory::PLANT},
              {"unlockedDecor", InventoryCategory::DECOR},
              {"unlockedPremium", InventoryCategory::PREMIUM}};

/// Gives a badge to what is unlocked at exactly the level that the player reaches.
class InitItemLevelUnlockedHandler final : public virtual Object {
public:
    explicit InitItemLevelUnlockedHandler(Inject in)
        : items_(in), badges_(in), level_(in.named("level")) {}

    void init() override {
        // `init` itself marks nothing; items are looked through when the level property changes.
        level_->propertyChangedSignal().add(this, [this] { markUnlocked(); });
    }

private:
    void markUnlocked() {
        for (const Ref<InventoryItemAsset>& each : items_->list()) {
            if (each->category() == InventoryCategory::PREMIUM) continue;
            // At level 7 an item that unlocks at 7 gets a badge, and one that unlocks at 5 gets
            // none.
            if (each->unlockLevel() == level_->value()) badges_->markUnlockedInventoryItem(*each);
        }
    }

    Ref<inventory::InventoryItemAssetsList> items_;
    Ref<IInventoryNotify> badges_;
    Ref<profile::IProfilePropertyScale> level_;
};

class RegisterUnlockedHandler final : public Command {
public:
    explicit RegisterUnlockedHandler(Inject in) : services_(in) {}
    void execute() override { services_->mapSingleton<InitItemLevelUnlockedHandler>(true); }

private:
    Ref<profile::IProfileServicesRequest> services_;
};

template <size_t tab>
class UnlockedNotifyGroup final : public gameNotify::NotifyGroup {
public:
    explicit UnlockedNotifyGroup(Inject in) : NotifyGroup(in, GROUPS[tab].name) {}
};

}  // namespace

InventoryNotify::InventoryNotify(Inject in) {
    for (size_t i = 0; i < groups_.size(); ++i) {
        // Needs the named groups that `InventoryNotifyConfig` maps.
        groups_[i] = in.named(GROUPS[i].name).get<INotifyGroup>();
    }
}

INotifyGroup* InventoryNotify::groupOf(const InventoryCategory* category) const {
    for (size_t i = 0; i < groups_.size(); ++i) {
        if (GROUPS[i].category == category) return groups_[i].get();
    }
    // Callers take null as a category without badges and do nothing.
    return nullptr;
}

bool InventoryNotify::isMarker(const InventoryItemAsset& asset) const {
    return std::ranges::any_of(groups_,
                               [&](const auto& group) { return group->hasNotify(asset.name()); });
}

bool InventoryNotify::isMarkedTab(int tabOrder) const {
    // Order 0 wraps round to the largest `size_t` and order 5 becomes 4, so one bounds check
    // rejects both.
    const auto index = static_cast<size_t>(tabOrder - 1);
    return index < groups_.size() && groups_[index]->notifyCount() > 0;
}

void InventoryNotify::markUnlockedInventoryItem(const InventoryItemAsset& asset) {
    INotifyGroup* group = groupOf(asset.category());
    if (!group || !asset.displayNotify() || group->hasNotify(asset.name())) return;
    group->addNotify(asset.name());
}

void InventoryNotify::inventoryItemViewed(const InventoryItemAsset& asset) {
    INotifyGroup* group = groupOf(asset.category());
    if (!group || !asset.displayNotify() || !group->hasNotify(asset.name())) return;
    group->recieveNotify(asset.name());
}

void InventoryNotify::markCategoryUnlocked(const InventoryCategory* category) {
    // Each pass takes one badge away, and the loop ends when the count is 0.
    INotifyGroup* group = groupOf(category);
    while (group && group->notifyCount() > 0) group->recieveNotify(group->nextNotifyName());
}

void InventoryNotifyConfig::configure() {
    Config::configure<gameNotify::GameNotifyConfig>();
    command<profile::NtfRequestProfileServices, RegisterUnlockedHandler>();
    map<INotifyGroup>(GROUPS[0].name).toSingleton<UnlockedNotifyGroup<0>>();
    map<INotifyGroup>(GROUPS[1].name).toSingleton<UnlockedNotifyGroup<1>>();
    map<INotifyGroup>(GROUPS[2].name).toSingleton<UnlockedNotifyGroup<2>>();
    map<INotifyGroup>(GROUPS[3].name).toSingleton<UnlockedNotifyGroup<3>>();
    map<IInventoryNotify>().toSingleton();
}

}  // namespace model::inventoryNotify
