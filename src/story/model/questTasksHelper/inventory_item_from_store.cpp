#include "story/model/questTasksHelper/inventory_item_from_store.h"

#include "home/model/foodBoard/food_board.h"
#include "home/view/home/food_board_item_view.h"
#include "pet/model/character/character_present.h"
#include "platform/core/time.h"
#include "player/model/inventoryExchange/inventory_exchange.h"
#include "screens/model/windows/window_catcher.h"
#include "screens/utils/geom/point_in_rect.h"
#include "shop/view/store/confirm_windows.h"
#include "shop/view/store/store_view.h"
#include "story/model/questTasksHelper/carrying_hand.h"
#include "tutorial/model/tutorial/tutorial_locks.h"
#include "utils/binding/value_handle.h"

namespace model::questTasksHelper {
namespace {

using tutorial::TypeAndNameLock;
using tutorial::TypeLock;
using view::store::StoreView;

constexpr double LOOK_AT_TAB_MS = 1500;
constexpr double LOOK_AT_ITEM_MS = 2000;
/// Above the button stands what the thing is good for.
const Ref<IPointInRect> FROM_BELOW = make<PointByRatio>(0.5, 100);

}  // namespace

// ---- The step.

void ShowStoreItem::execute() {
    mark(make<tutorial::OfferItemLock>(std::vector<Ref<Object>>{item_}));
    if (then_) return then_(*this);
    Timers::once(this, LOOK_AT_ITEM_MS, [this] { complete(); });
}

void ShowStoreItem::mark(const Ref<tutorial::ITutorialLock>& lock) {
    if (target_) target_->release();
    target_ = handle_->setTarget(lock);
}

// ---- The way.

InventoryItemFromStore::InventoryItemFromStore(Inject in, Ref<inventory::IInventoryItem> item,
                                               bool detailed, PointerFollowUp then)
    : injector_(in.injector()),
      item_(std::move(item)),
      detailed_(detailed),
      then_(std::move(then)) {
    const auto store = in.get<store::IStore>();
    for (const store::StoreTab* each : store::StoreTab::getList()) {
        if (!tab_ && store->getTabList(*each)->getItemIndex(item_) >= 0) tab_ = each;
    }
}

void InventoryItemFromStore::execute() {
    if (!available()) return;
    if (detailed_) {
        injector_.get<tutorial::ITutorial>()->runInQueue<tutorial::TutorialWithCallback>(
            tutorial::TutorialWithCallback::Guide(
                [this](const Ref<tutorial::ITutorialHandle>& step) { showWay(step); }),
            Owner(this));
        return;
    }
    // The store brings the card into sight when its shelf is filled.
    injector_.get<store::IStore>()->show(tab_, item_);
    injector_.get<windows::IWindowCatcher>()->onCatch<StoreView>(this,
                                                                 [this](StoreView&) { point(); });
}

void InventoryItemFromStore::showWay(const Ref<tutorial::ITutorialHandle>& step) {
    const Ref<ISuspended> button = step->setTarget(TypeAndNameLock::of<Button>("#store_button"));
    const auto showShelf = [this, step, button](StoreView& store) {
        button->release();
        store.setTabsIndex(tab_->order());
        step->setTarget(TypeAndNameLock::of<Button>(tab_->uiTabName));
        Timers::once(this, LOOK_AT_TAB_MS, [this, step, shown = Weak(&store)] {
            step->complete();
            if (!shown) return;
            shown->scrollToItem(*item_);
            point();
        });
    };
    injector_.get<windows::IWindowCatcher>()->onCatch<StoreView>(this, showShelf,
                                                                 /*deferred=*/true);
}

void InventoryItemFromStore::point() {
    injector_.get<tutorial::ITutorial>()->runInQueue<ShowStoreItem>(item_, then_);
}

// ---- What may follow.

InventoryItemFromStore::PointerFollowUp InventoryItemFromStore::buyDecor(Injector& injector) {
    return [&injector](ShowStoreItem& step) {
        using view::store::BuyConfirmWindowView;
        injector.get<windows::IWindowCatcher>()->onCatch<BuyConfirmWindowView>(
            &step, [&step](BuyConfirmWindowView& window) {
                step.mark(TypeAndNameLock::of<Button>("#button_confirm", FROM_BELOW));
                window.windowResult().connect(&step, [&step] { step.complete(); });
            });
    };
}

InventoryItemFromStore::PointerFollowUp InventoryItemFromStore::feedCharacter(Injector& injector) {
    return [&injector](ShowStoreItem& step) {
        // Who can't pay has to get at nuts first.
        injector.get<inventoryExchange::NtfInventoryItemBuyFailure>()->addOnce(
            &step, [&step] { step.complete(); });
        const auto table = injector.get<foodBoard::IFoodBoard>();
        const auto isLaid = [](bool empty) { return !empty; };
        onValueHandled(&step, table, "isEmpty", isLaid, [&injector, &step, table] {
            auto& windows = injector.get<view::IApplicationView>()->windowsQueue();
            for (const auto& each : windows.selectWindows<StoreView>()) each->close();
            const auto isFood = [](const Object& view) {
                const auto* place = dynamic_cast<const view::FoodBoardItemView*>(&view);
                return place && place->slot() && !place->slot()->isEmpty();
            };
            const auto food = make<TypeLock>(classOf<view::FoodBoardItemView>(), isFood);
            step.mark(food->withDisplayLock(make<CarryingHand>(
                injector.get<tutorialHand::ITutorialHand>(),
                [pet = injector.get<character::ICharacterPresent>()] {
                    return pet->view() ? pet->view()->pomkiDisplayObject() : nullptr;
                })));
            const auto isEaten = [](bool empty) { return empty; };
            onValueHandled(&step, table, "isEmpty", isEaten, [&step] { step.complete(); });
        });
    };
}

}  // namespace model::questTasksHelper
