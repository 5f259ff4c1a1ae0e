/*
 * Keeps one picture of a back button visible, picked from the food board's flag and the window on
 * top. A change of either source makes update() choose anew from both, so nothing is remembered
 * between calls.
 */
#include "home/view/home/intellectual_back_button.h"

#include "home/view/location/choose_interior_window_view.h"
#include "player/model/flags/flags.h"
#include "screens/view/application/application_view.h"

namespace view {

IntellectualBackButtonMediator::IntellectualBackButtonMediator(Inject in)
    : view_(in), application_(in), foodBoardActive_(in.named("food_board_active")) {}

void IntellectualBackButtonMediator::init() {
    application_->windowsQueue().propertyChangedSignal().add(this, [this] { update(); });
    foodBoardActive_->triggerSignal().add(this, [this] { update(); });
    update();
}

void IntellectualBackButtonMediator::update() {
    const IWindow* top = application_->windowsQueue().topWindow();
    std::string icon = foodBoardActive_->triggerValue() ? "ui_icon_back_cart" : "ui_icon_back";
    // Comes last so that the interior window wins over an active food board. A null top window
    // fails the cast and leaves the choice above.
    if (dynamic_cast<const ChooseInteriorWindowView*>(top)) icon = "ui_icon_back_done";
    for (const Ref<DisplayObject>& each : view_->backButtonIcon()->children()) {
        each->setVisible(each->name() == icon);
    }
}

}  // namespace view
