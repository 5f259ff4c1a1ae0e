/*
 * Runs the store window: picks the opening tab, puts its items on the shelf and remembers how far
 * each shelf was scrolled. A change of the tab group's index leads to StoreTabsMediator::show(),
 * which settles the old shelf before it loads the next. For the cards, kindOf() gives an item's
 * kind, and the row makers set in StoreView::init() build the view for that kind. The fields
 * shown_ and looked_ describe the shelf being left, so they may change only after its position is
 * saved and its news are marked.
 */
#include "shop/view/store/store_view.h"

#include "cauldron/model/inventoryRecipes/recipe_items.h"
#include "pet/model/characterColor/amulet_color.h"
#include "platform/display/easing.h"
#include "rewards/model/chests/chests.h"
#include "screens/utils/geom/rectangle_effects.h"
#include "screens/view/profile/profile_progress_view.h"
#include "shop/view/store/store_cards.h"
#include "utils/binding/value_handle.h"
#include "utils/text/format.h"

namespace view::store {

using model::gameNotify::INotifyGroupView;
using model::inventory::InventoryCategory;

namespace {

constexpr const char* CURRENT_TAB = "currentTab";

// Each tab keeps its own position: tab 2 is stored under "tabPos2".
std::string positionKey(int tab) {
    return format("tabPos%d", tab);
}

/// Which card shows an item.
std::string kindOf(const Value& item) {
    using namespace model::inventoryRecipes;
    using namespace model::chests;
    using model::characterColor::AmuletColor;
    // The first match wins, so special types are tested before the general item. Each name
    // returned here needs a row maker in StoreView::init().
    if (item.object<IChestSlot>()) return "chestSlot";
    // These items take the player out of the store, to his home.
    if (item.object<CauldronInventoryItem>() || item.object<AmuletColor>()) return "leading";
    if (item.object<RecipeIngredientInventoryItem>() || item.object<KeyItem>()) return "counted";
    const auto* thing = item.object<IInventoryItem>();
    if (thing && thing->asset()->name() == "other_append_chest_slot") return "appendChestSlot";
    return "item";
}

/// A tab of the window. Its badge, if it has one, shows how much is new behind it.
class StoreTabButton final : public tabs::ITab {
public:
    // A button with a "notifGroup" child needs a real news source, since the badge is bound to it.
    // Without that child, news may be null.
    StoreTabButton(assets::BindingContainerButton* button, const Ref<INotifyGroupView>& news)
        : button_(button), badge_(button->childByName("notifGroup")) {
        button_->clicked.add(this, [this] { clicked_.dispatch(*this); });
        show(false);
        if (!badge_) return;
        // Taps on the badge should reach the button beneath it.
        badge_->setTouchable(false);
        hold(make<BindingGroup>())
            ->connect([this](int count) { badge_->setVisible(count > 0); })
            .to(news, "notifyCount");
    }

    Signal<ITab&>& onClicked() override { return clicked_; }
    void setSelected(bool selected) override { show(selected); }
    Value customData() const override { return {}; }

private:
    void show(bool selected) {
        button_->childByName("selectedState")->setVisible(selected);
        button_->childByName("unselectedState")->setVisible(!selected);
        if (badge_) badge_->setY(selected ? -20 : 0);
    }

    assets::BindingContainerButton* const button_;
    DisplayObject* const badge_;
    Signal<ITab&> clicked_;
};

}  // namespace

// ---- The window.

StoreView::StoreView(Injector& injector, const Ref<ui::window_store>& clip, const StoreTab* tab,
                     Ref<IInventoryItem> selectedItem)
    : LayoutWindow(clip),
      injector_(injector),
      clip_(clip),
      tab_(tab),
      selectedItem_(std::move(selectedItem)),
      flags_(make<Set>(classOf<IProfileProgressView>())) {}

void StoreView::init() {
    List& list = scrollContainer();
    const auto card = [&]<class Card>(const char* kind, auto... arguments) {
        // The maker outlives this call, so it holds copies of the arguments and a reference to the
        // injector itself, not to anything local.
        list.setRowMaker(kind, [&injector = injector_, arguments...] {
            return Ref<ListRow>(injector.create<Card>(arguments...));
        });
    };
    // Only "leading" cards get this. Using such an item ends in invokeSuccess(), which closes the
    // window with SUCCESS.
    const std::function<void()> leave = CloseWindowWith(*this, WindowResult::SUCCESS);
    card.operator()<StoreItemView>("item");
    card.operator()<StoreItemView>("leading", leave);
    card.operator()<CountedItemView>("counted");
    card.operator()<ChestSlotItemView>("chestSlot");
    card.operator()<ChestSlotAppendItemView>("appendChestSlot");
    list.setKindOf(kindOf);
}

bool StoreView::scrollToItem(IInventoryItem& item) {
    // The search covers only the items now on the shelf, so the right tab must be filled first.
    const int index = scrollContainer().items()->getItemIndex(Value(&item));
    if (index < 0) return false;
    scrollContainer().scrollToIndex(index, 1);
    return true;
}

Ref<IRectangleFitFromRatio> StoreView::showEffect() {
    return ShiftRectangle::FromBottomToBottom(easing::easeOutBack, easing::easeOut);
}

// ---- Its tabs.

void StoreTabsMediator::init() {
    using model::inventoryNotify::IInventoryNotify;
    // The place in this array is the tab's index: food is 1, plants 2, decor 3. The first and last
    // tabs have no news, so their buttons must come without a badge.
    const std::array<Ref<INotifyGroupView>, 6> news = {nullptr,
                                                       badges_->unlockedFood(),
                                                       badges_->unlockedPlants(),
                                                       badges_->unlockedDecor(),
                                                       badges_->unlockedPremium(),
                                                       nullptr};
    for (size_t i = 0; i < news.size(); ++i) {
        // The clip's children must be buttons of this type, in the same order as the news.
        auto* button = dynamic_cast<assets::BindingContainerButton*>(view_->tabs().childAt(int(i)));
        tabs_->addTab(make<StoreTabButton>(button, news[i]));
    }
    view_->tabsIndexChangedSignal.add(this, [this](int index) { tabs_->setIndex(index); });
    // What is around the shelf says how much of it is seen, and so how far it can be scrolled.
    if (DisplayObject* root = view_->windowRoot()->root()) root->validate();
    // The tab is chosen before the handle below is attached, so the opening doesn't load one shelf
    // and then another.
    open();
    hold(make<ValueHandle>(tabs_, "index", [this](int index) { show(index); }));
    const auto& wanted = view_->selectedItem();
    // shown_ is set by show(), so equality tells that the selected tab's shelf is loaded.
    // Scrolling here, after show(), lets the wanted item win over the saved position and over new
    // things.
    if (wanted && tabs_->index() == shown_) view_->scrollToItem(*wanted);
}

void StoreTabsMediator::open() {
    // A wanted item decides the tab. If no store tab has it, the requested tab is used, and
    // failing that the last one.
    if (const auto& wanted = view_->selectedItem()) {
        for (const StoreTab* each : StoreTab::getList()) {
            if (!each->isStore || store_->getTabList(*each)->getItemIndex(wanted) < 0) continue;
            return tabs_->setIndex(each->order());
        }
    }
    const int last = settings_->readIntDef(CURRENT_TAB, 0);
    const int tab = view_->tab() ? view_->tab()->order() : last;
    // A stored number may not fit the tabs: with six of them, 0 to 5 are accepted and 6 leaves the
    // index alone.
    if (tab >= 0 && tab < tabs_->tabsCount()) tabs_->setIndex(tab);
}

void StoreTabsMediator::show(int index) {
    // Has to run while shown_ and the list still belong to the old tab; later it would save the
    // new shelf's position under the wrong key. On the first call shown_ is -1 and there is
    // nothing to save.
    if (shown_ >= 0) keepPosition();
    // Must precede pointAtNew(), which replaces looked_ with the new tab's category.
    markViewed();
    shown_ = index;
    List& list = view_->scrollContainer();
    view_->setStoreItems(store_->getTabListByIndex(index));
    list.scrollTo(settings_->readFloatDef(positionKey(index), 0), 0, 0.1);
    // Comes last, so a new item overrides the position just restored.
    pointAtNew(index);
}

void StoreTabsMediator::keepPosition() {
    // Stops the movement first, so the value read is where the shelf comes to rest.
    view_->scrollContainer().stopScrolling();
    settings_->writeFloat(positionKey(shown_), view_->scrollContainer().scrollX());
}

void StoreTabsMediator::markViewed() {
    // Null until one of the shelves listed in pointAtNew() has been opened.
    if (looked_) badges_->markCategoryUnlocked(looked_);
}

void StoreTabsMediator::pointAtNew(int index) {
    struct Shelf {
        const StoreTab* tab;
        const InventoryCategory* category;
        Ref<INotifyGroupView> news;
    };
    const Shelf shelves[] = {{StoreTab::FOOD, InventoryCategory::FOOD, badges_->unlockedFood()},
                             {StoreTab::PLANT, InventoryCategory::PLANT, badges_->unlockedPlants()},
                             {StoreTab::DECOR, InventoryCategory::DECOR, badges_->unlockedDecor()}};
    for (const auto& [tab, category, news] : shelves) {
        if (tab->order() != index) continue;
        // Set even when nothing is new yet, so that news arriving while the tab is open are also
        // marked on leaving.
        looked_ = category;
        if (news->notifyCount() == 0) return;
        const std::string name = news->nextNotifyName();
        for (const Value& each : store_->getTabListByIndex(index)->toArray()) {
            auto* item = each.object<IInventoryItem>();
            // The news give only a name, so the item is searched for on the shelf. If it isn't
            // there, the restored position stays.
            if (item && item->asset()->name() == name) {
                view_->scrollToItem(*item);
                return;
            }
        }
    }
}

void StoreTabsMediator::onDestroy() {
    // Closing the window counts as leaving the tab, so the same steps are taken as in show(), and
    // the tab is stored for open().
    markViewed();
    settings_->writeInt(CURRENT_TAB, shown_);
    keepPosition();
    tabs_->destroy();
}

}  // namespace view::store
