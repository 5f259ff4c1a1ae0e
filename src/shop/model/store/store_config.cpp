/*
 * Wires the store to the rest of the game: what closes its window, what a locked item answers, and
 * which purchases are confirmed first. configure() binds notices to commands, and where a guard
 * follows the command, approve() decides whether it runs. So one CloseStoreWindow serves several
 * notices, with the conditions kept in the guards. The file ends with the confirmations by
 * category and the mediators of the store's views.
 */
#include "data/dialogs.h"
#include "home/model/foodBoard/food_board.h"
#include "player/model/inventoryExchange/inventory_exchange.h"
#include "rewards/model/chests/chest_opened.h"
#include "screens/model/tutorialTip/advice.h"
#include "screens/module/display/dragndrop/drag_n_drop.h"
#include "shop/model/store/store.h"
#include "shop/view/bank/sun_animation_window_mediator.h"
#include "shop/view/store/confirm_windows.h"
#include "shop/view/store/store_button.h"
#include "shop/view/store/store_cards.h"
#include "shop/view/store/store_view.h"

namespace model::store {
namespace {

using inventory::InventoryCategory;

/// Tells the player that a thing waits for a higher level.
class ShowItemLevelLockedFault final : public Command {
public:
    explicit ShowItemLevelLockedFault(Inject in) : tips_(in) {}
    void execute() override { tips_->advise(data::Dialogs::ItemLevelLockedFault); }

private:
    Ref<tutorialTip::IAdvice> tips_;
};

class IsDecorOrPlantChanged final : public Guard {
public:
    explicit IsDecorOrPlantChanged(Inject in) : change_(in) {}
    // Premium things count as well as decor and plants. Food or a thing of the category OTHER
    // gives false, and the store stays open for further shopping.
    bool approve() override {
        const auto* category = change_->inventoryItem()->asset()->category();
        return category == InventoryCategory::DECOR || category == InventoryCategory::PLANT ||
               category == InventoryCategory::PREMIUM;
    }

private:
    Ref<inventory::IInventoryItemChangedResult> change_;
};

/// Food was bought, but the table has no place for it.
class IsFoodBoardFullFailure final : public Guard {
public:
    explicit IsFoodBoardFullFailure(Inject in) : failure_(in) {}
    bool approve() override {
        // Failures with another result, such as a cancelled purchase, leave the store open.
        return failure_->result().get() == inventoryExchange::PurchaseResult::FOOD_BOARD_IS_FULL;
    }

private:
    Ref<inventoryExchange::IPurchaseOperation> failure_;
};

class IsFoodDragStarted final : public Guard {
public:
    explicit IsFoodDragStarted(Inject in) : dragged_(in) {}
    // What is dragged arrives as a plain Object, and the cast gives null unless it is a food slot.
    // Dragging anything else doesn't close the store.
    bool approve() override { return cast<foodBoard::IFoodSlot>(dragged_) != nullptr; }

private:
    Ref<Object> dragged_;
};

}  // namespace

void StoreConfig::configure() {
    // A singleton, so that whoever sends the notice and the command bound to it below share one
    // object.
    map<NtfItemBuyLockedFailed>().toSingleton();
    map<IStore>().toSingleton();
    command<NtfItemBuyLockedFailed, ShowItemLevelLockedFault>();
    command<inventory::NtfInventoryItemGived, CloseStoreWindow, IsDecorOrPlantChanged>();
    command<module::display::dragndrop::NtfDragStarted, CloseStoreWindow, IsFoodDragStarted>();
    // The player sees the full table then.
    command<inventoryExchange::NtfInventoryItemBuyFailure, CloseStoreWindow,
            IsFoodBoardFullFailure>();
    // No guard here: any opened chest closes the store.
    command<chests::NtfChestOpened, CloseStoreWindow>();

    using namespace view::store;
    using Question = inventoryExchange::BuyConfirmation<ShowInventoryItemBuyConfirmWindow>;
    // Food isn't in this list, so no confirmation is mapped for it here.
    for (const InventoryCategory* each : {InventoryCategory::PLANT, InventoryCategory::PREMIUM,
                                          InventoryCategory::DECOR, InventoryCategory::OTHER}) {
        // The mappings share one interface and differ by the category's factory name. A category
        // added to the list gets its own confirmation under its own name.
        map<inventoryExchange::IBuyConfirmation>(each->factoryName()).toSingleton<Question>();
    }
    mediator<StoreView, StoreTabsMediator>();
    mediator<StoreItemView, StoreItemMediator>();
    mediator<IStoreButtonView, StoreButtonMediator>();
}

}  // namespace model::store
