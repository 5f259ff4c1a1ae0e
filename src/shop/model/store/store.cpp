/*
 * Builds the shelves of the store and opens and closes its window. A shelf is made when it is
 * first asked for, kept in lists_ under its tab's order, and handed out again from there.
 * createList() picks the source: an offer's items, the chest's slots, or an inventory category
 * headed by what its offer sells. The chest's shelf also follows the slot signals that init()
 * listens to, so init() has to run before slots come or go.
 */
#include "shop/model/store/store.h"

#include <algorithm>
#include <ranges>

#include "cauldron/model/inventoryRecipes/recipe_items.h"
#include "pet/model/characterColor/amulet_color.h"
#include "rewards/model/chest/chest.h"
#include "rewards/model/chests/chests.h"
#include "rewards/model/offers/offers.h"
#include "shop/view/store/store_view.h"

namespace model::store {

using chest::IChest;
using chest::IChestSlot;
using inventory::InventoryCategory;
using inventory::InventoryItemAsset;
using Item = Ref<INotifyPropertyChanged>;

namespace {

using Order = Ref<IComparison>;

/// As inventory.xml has them.
Order asInFile(const Ref<inventory::InventoryItemAssetsList>& records) {
    // The comparison holds the records itself, because it lives on in a shelf after the function
    // that made it has returned.
    return make<Comparison>([records](const IInventoryItem& a, const IInventoryItem& b) {
        return records->compareByOrder(a.asset().get(), b.asset().get());
    });
}

Order byLevel(const Order& next) {
    return make<Comparison>(
        [](const IInventoryItem& a, const IInventoryItem& b) {
            // Levels 3 and 5 give -2, so the thing for level 3 stands first. Equal levels give 0
            // and leave the choice to `next`.
            return a.asset()->unlockLevel() - b.asset()->unlockLevel();
        },
        next);
}

/// A shelf of food may begin with a thing of another category, which stays in front.
Order foodLast(const Order& next) {
    // Food ranks 1 and all else 0: a plant against an apple gives 0 - 1 = -1 and goes in front,
    // whatever level it has.
    const auto rank = [](const IInventoryItem& item) {
        return item.asset()->category() == InventoryCategory::FOOD ? 1 : 0;
    };
    return make<Comparison>(
        [rank](const IInventoryItem& a, const IInventoryItem& b) { return rank(a) - rank(b); },
        next);
}

/// Each kind goes before the next one; all other things come last.
template <class... Kinds>
Order byKind(Order next) {
    const std::vector<Class> kinds{classOf<Kinds>()...};
    // Wrapped from the last kind to the first, so that the first ends up outermost and is asked
    // first. With kinds A and B, `next` is wrapped in B, and that in A.
    for (Class each : kinds | std::views::reverse) {
        next = make<ClassFirstComparison>(each, next, next);
    }
    return next;
}

/// The filled slots by what they would sell for, then the empty ones, then what adds another.
double compareSlots(const Value& a, const Value& b) {
    const auto worth = [](const Value& value) {
        const auto* slot = value.object<IChestSlot>();
        if (!slot) return -2.0;
        if (!slot->itemClass()) return -1.0;
        const auto& price = slot->itemClass()->price();
        return price->sellable() ? double(price->amount()) : 0.0;
    };
    // Turned round, so that the higher worth comes first. Slots that sell for 30 and 5, one that
    // can't be sold, an empty one and the item for a new slot are worth 30, 5, 0, -1 and -2, and
    // stand in that order.
    return worth(b) - worth(a);
}

bool isShown(const IInventoryItem& item) {
    return !item.asset()->hidden();
}

}  // namespace

Store::Store(Inject in)
    : injector_(in.injector()), inventory_(in), slotAdded_(in), slotRemoved_(in) {}

void Store::init() {
    // A shelf that is made later finds the slots that there are.
    const auto change = [this](auto& signal, auto put) {
        // The same listener serves both signals; `put` is the member function by which the slot
        // enters or leaves the shelf.
        signal.add(this, [this, put](IChestSlot& slot) {
            const auto& shelf = lists_[size_t(StoreTab::CHEST->order())];
            if (!shelf) return;
            ((*shelf).*put)(&slot);
            // One more slot is offered only while there can be one.
            shelf->updateAll();
        });
    };
    change(*slotAdded_, &BindingListCollection::push);
    change(*slotRemoved_, &BindingListCollection::removeItem);
}

void Store::onDestroy() {
    for (const auto& each : lists_) {
        // Shelves that nobody asked for are still null.
        if (each) each->destroy();
    }
}

Ref<view::IOfferHandle> Store::show(const StoreTab* tab, const Ref<IInventoryItem>& item) {
    const auto window =
        make<view::store::StoreView>(injector_, ui::window_store::create(injector_), tab, item);
    return view::offer(injector_.get<view::IApplicationView>()->windowsQueue(), window);
}

Ref<BindingListCollection> Store::getTabListByIndex(int index) {
    const auto& tabs = StoreTab::getList();
    const auto tab = std::ranges::find(tabs, index, &StoreTab::order);
    // Thrown before lists_ is touched, so an index that no tab has can't reach past the array. The
    // tabs' orders run from 0 to 5 and the array has 6 places.
    if (tab == tabs.end()) throw NoMatchError(std::to_string(index));
    Ref<BindingListCollection>& list = lists_[size_t(index)];
    if (!list) list = createList(**tab);
    return list;
}

Ref<BindingListCollection> Store::createList(const StoreTab& tab) {
    // Tabs are compared by address, as each is one constant. These two must be sorted out before
    // the tab's name is read as an inventory category below.
    if (&tab == StoreTab::OFFERS) return createOffers();
    if (&tab == StoreTab::CHEST) return createChest();
    const auto* category = InventoryCategory::parse(tab.name());
    auto items = inventory_->listByCategory(category);
    if (const auto first = firstItemOf(category->inventoryOfferName())) {
        // The item may be in the category already. Taking it out before it is put in front keeps
        // it from standing there twice; one from another category is just added.
        std::erase(items, first);
        items.insert(items.begin(), first);
    }
    const auto records = injector_.get<inventory::InventoryItemAssetsList>();
    // Food is sorted by level, so its first item keeps the front only if it isn't food itself. The
    // other shelves get no order, and the place given above counts.
    const Order order = &tab == StoreTab::FOOD ? foodLast(byLevel(asInFile(records))) : nullptr;
    return make<BindingListCollection>(items, isShown, order);
}

Ref<BindingListCollection> Store::createOffers() {
    inventory::IInventory::Items items;
    for (const auto& each : injector_.get<offers::OfferAssetsList>()
                                ->getOfferAsset(data::Offers::gotcha)
                                ->items->list()) {
        const auto sold = each->purchaseItem();
        // An entry that sells nothing by itself is represented by the item it displays.
        items.push_back((sold ? sold : each->displayItem())->itemInstance());
    }
    using namespace inventoryRecipes;
    using namespace chests;
    // The shelf has what still exists or what the player has some of. Things of the same kind, and
    // those of none of these kinds, follow the order of the records.
    return make<BindingListCollection>(
        items, [](const IInventoryItem& item) { return item.exists() || item.amount() > 0; },
        byKind<CauldronInventoryItem, characterColor::AmuletColor, GoldenChestItem,
               ITimedChestInventoryItem, KeyGoldenItem, KeySilverItem,
               RecipeIngredientInventoryItem>(
            asInFile(injector_.get<inventory::InventoryItemAssetsList>())));
}

Ref<BindingListCollection> Store::createChest() {
    std::vector<Item> items;
    const auto chest = injector_.get<IChest>();
    for (const auto& each : chest->slots()) items.push_back(each);
    // This item isn't a slot, so the filter below shows it just while the chest can grow, and
    // compareSlots() puts it last.
    if (const auto slot = firstItemOf(data::Offers::chest)) items.push_back(slot);
    return make<BindingListCollection>(
        items,
        [chest = chest.get()](const Value& item) {
            return item.object<IChestSlot>() || chest->canGrow();
        },
        make<Comparison>(compareSlots));
}

// Null has three causes: the offer is unknown, it has no items, or its first item has nothing to
// purchase. Callers test for null and then leave the item out.
Ref<IInventoryItem> Store::firstItemOf(const std::string& offer) const {
    const auto offers = injector_.get<offers::OfferAssetsList>();
    if (!offers->hasAsset(offer)) return nullptr;
    const auto& items = offers->getOfferAsset(offer)->items;
    const auto sold = items->empty() ? nullptr : items->list().front()->purchaseItem();
    return sold ? sold->itemInstance() : nullptr;
}

void CloseStoreWindow::execute() {
    view::IWindowsQueue& queue = view_->windowsQueue();
    // clear() empties the whole queue, so it is called only when a store is among the windows.
    // Without one, the other windows stay as they are.
    if (!queue.selectWindows<view::store::StoreView>().empty()) queue.clear();
}

}  // namespace model::store
