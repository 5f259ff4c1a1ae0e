/*
 * Decides when the food table is on screen and turns the back button into the button that sells
 * the food. Changes of the board or of the visited friend lead to lay(), which sets the table's
 * visibility, the button and the activation; a change of windows touches the visibility alone. A
 * sale flies the pictures to the basket first and reports each slot as sold only when the flights
 * are complete.
 */
#include "home/view/home/food_board_mediator.h"

#include "rewards/view/drop/simple_fly_away_item.h"
#include "screens/module/display/flyaway/fly_away_path.h"
#include "screens/view/application/application_view.h"
#include "screens/view/effects/presentation_effects.h"
#include "shop/view/store/store_view.h"
#include "utils/binding/value_handle.h"
#include "utils/collections/sorted_array_list.h"

namespace view {

using model::foodBoard::IFoodSlot;

FoodBoardMediator::FoodBoardMediator(Inject in)
    : view_(in),
      application_(in),
      board_(in),
      friends_(in),
      tutorial_(in),
      active_(in.named("food_board_active")),
      clock_(in),
      backButton_(in),
      flights_(in),
      sellStarted_(in),
      itemSold_(in),
      logger_(in) {}

void FoodBoardMediator::init() {
    const ui::home_overlay& overlay = view_->overlayClip();
    table_ = hold(make<Presentation>(clock_, Ref(overlay.tableView()),
                                     make<SlideEffect>(SlideDirection::FROM_BOTTOM)));
    table_->hide(true);
    List& list = *overlay.tableContainer();
    list.setRowMaker([] { return make<FoodBoardItemView>(); });
    // In the order in which it came: the newest at the right end.
    list.setItems(make<BindingListCollection>(board_->slots(),
                                              [](IFoodSlot& slot) { return !slot.isEmpty(); }));
    hold(make<ValueHandle>(board_, "isEmpty", [this](bool) { lay(); }));
    friends_->propertyChangedSignal().add(this, [this] { lay(); });
    application_->windowsQueue().propertyChangedSignal().add(this, [this] { showTable(); });
    backButton_->registerReciever(this);
}

bool FoodBoardMediator::isLaid() const {
    return !board_->isEmpty() && !friends_->currentFriend();
}

void FoodBoardMediator::lay() {
    showTable();
    canSell_->setTriggerValue(isLaid());
    // The old activation goes before a new one is made, so repeated calls never pile up flags or
    // tutorial suspensions, and a table that is no longer laid ends with none.
    std::exchange(activation_, NoSuspended::INSTANCE)->release();
    if (!isLaid()) return;
    activation_ = make<SuspendedCollection>(active_->activate(this), tutorial_->suspend(this));
}

void FoodBoardMediator::showTable() {
    IWindow* top = application_->windowsQueue().topWindow();
    // With no window open, or with the store on top, the table may show; another window on top
    // hides it, but the food stays laid and the tutorial stays suspended.
    table_->setVisible(isLaid() && (!top || dynamic_cast<store::StoreView*>(top)));
}

void FoodBoardMediator::backButtonClicked() {
    // Switched off for the length of the flights, so that a second press can't sell the same slots
    // again; sell() switches it back.
    canSell_->setTriggerValue(false);
    Slots sold;
    for (const Ref<IFoodSlot>& slot : board_->slots()) {
        if (slot->isEmpty()) continue;
        auto* row =
            dynamic_cast<FoodBoardItemView*>(view_->overlayClip().tableContainer()->rowOf(slot));
        if (!row) {
            logger_->warn("В заполненном слоте не удалось взять FoodBoardItemView");
            continue;
        }
        using module::display::flyaway::FlyAwayPathProc;
        // The landing may have left the picture tilted, and it has to fly upright.
        row->picture().setRotation(0);
        flights_->register_(
            make<drop::SimpleFlyAwayItem>("food_basket", &row->picture(), nullptr,
                                          FlyAwayPathProc::FROM_FOODBOARD_TO_FOODBASKET)
                .get());
        row->picture().setVisible(false);
        sold.push_back(slot);
    }
    // With nothing to fly there is no start signal and no flight to wait for; the call only brings
    // the button's state up to date.
    if (sold.empty()) return sell(sold);
    sellStarted_->call();
    // The list is captured by value, as the local one is gone by the time the flights end.
    flights_->apply()->addCompleteHandler(this, [this, sold] { sell(sold); });
}

void FoodBoardMediator::sell(const Slots& sold) {
    canSell_->setTriggerValue(isLaid());
    for (const Ref<IFoodSlot>& slot : sold) itemSold_->call(*slot);
}

void FoodBoardMediator::onDestroy() {
    backButton_->removeReciever(this);
    activation_->release();
}

}  // namespace view
