#pragma once

#include <array>

#include "home/model/decor/decor.h"
#include "player/model/inventory/inventory.h"
#include "screens/view/application/application_view.h"
#include "screens/view/windows/offer_handle.h"
#include "utils/collections/sorted_array_list.h"

namespace model::chest {
class ChestSlot;
class NtfChestSlotAdded;
class NtfChestSlotRemoved;
}  // namespace model::chest

namespace model::store {

using inventory::IInventoryItem;

/// A shelf of the store. Its `order` is its place in the row of tabs.
class StoreTab final : public Enum<StoreTab> {
public:
    static Constant OFFERS, FOOD, PLANT, DECOR, PREMIUM, CHEST;
    StoreTab(std::string name, int order, std::string buttonName, bool sellsGoods)
        : Enum(std::move(name), order), uiTabName(std::move(buttonName)), isStore(sellsGoods) {}

    /// The tab's button in the window: lessons point at it by this name.
    const std::string uiTabName;
    const bool isStore;
};
inline StoreTab::Constant StoreTab::OFFERS = define("offers", 0, "#gotcha_tab", false);
inline StoreTab::Constant StoreTab::FOOD = define("food", 1, "#food_tab", true);
inline StoreTab::Constant StoreTab::PLANT = define("plant", 2, "#plants_tab", true);
inline StoreTab::Constant StoreTab::DECOR = define("decor", 3, "#decor_tab", true);
inline StoreTab::Constant StoreTab::PREMIUM = define("premium", 4, "#premium_tab", true);
inline StoreTab::Constant StoreTab::CHEST = define("chest", 5, "#chest_tab", false);

/// The shop for the pet and the home. Whoever leads the player there says which shelf, and which
/// thing on it:
///
///     store_->show(StoreTab::PLANT, item);
class Store final : public virtual Object {
public:
    explicit Store(Inject in);
    void init() override;

    /// Without a tab it opens where the player left it. An item that some shelf has goes before the
    /// tab.
    Ref<view::IOfferHandle> show(const StoreTab* tab = nullptr,
                                 const Ref<IInventoryItem>& item = nullptr);

    /// What stands on a shelf, in order. It follows the player's progress by itself.
    Ref<BindingListCollection> getTabList(const StoreTab& tab) {
        return getTabListByIndex(tab.order());
    }
    Ref<BindingListCollection> getTabListByIndex(int index);

    /// What an offer sells first, or null: it heads a shelf, or adds a slot to the chest.
    Ref<IInventoryItem> firstItemOf(const std::string& offer) const;

protected:
    void onDestroy() override;

private:
    Ref<BindingListCollection> createList(const StoreTab& tab);
    Ref<BindingListCollection> createOffers();
    Ref<BindingListCollection> createChest();

    Injector& injector_;
    Ref<inventory::IInventory> inventory_;
    Ref<chest::NtfChestSlotAdded> slotAdded_;
    Ref<chest::NtfChestSlotRemoved> slotRemoved_;
    std::array<Ref<BindingListCollection>, 6> lists_;
};
using IStore = Store;

/// The player has tapped something that his level hasn't unlocked yet.
class NtfItemBuyLockedFailed final : public Notice<IInventoryItem&> {};

/// Closes the store, with all that lies on it, so that the player sees his home.
class CloseStoreWindow final : public Command {
public:
    explicit CloseStoreWindow(Inject in) : view_(in) {}
    void execute() override;

private:
    Ref<view::IApplicationView> view_;
};

class StoreConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::store
