/*
 * Offers the interiors of one place as cards and marks the chosen one. A click only writes the
 * choice to the place; the marks then follow from its `selectedInterior`, so cards needn't know of
 * each other. The list is read once, in init(), and later additions get no card.
 */
#include "home/view/location/choose_interior_window_view.h"

#include "home/model/interior/choose_interior_window.h"
#include "screens/view/application/application_view.h"
#include "ui/choose_interior_window.h"
#include "ui/choose_interior_window_option.h"
#include "utils/binding/value_handle.h"

namespace view {

using model::interior::IInterior;

ChooseInteriorWindowView::ChooseInteriorWindowView(
    Injector& injector, Ref<model::interior::ILocationInteriorPlace> place)
    : LayoutWindow(ui::choose_interior_window::create(injector)),
      injector_(injector),
      place_(std::move(place)) {}

void ChooseInteriorWindowView::init() {
    for (const Ref<IInterior>& each : place_->interiorList()) addCard(each);
}

void ChooseInteriorWindowView::addCard(const Ref<IInterior>& interior) {
    const auto card = ui::choose_interior_window_option::create(injector_);
    hold(card);
    // The layout must have a container named "#options" to take the cards.
    clipBinding().getElement<Container>("#options")->addChild(Ref(card->clip()));
    hold(interior->image()->display(card->icon()))->pivot(PointByRatio::BOTTOM_CENTER);
    card->button()->clicked.add(this, [this, interior] { place_->selectInterior(interior); });
    hold(make<ValueHandle>(place_, "selectedInterior",
                           [interior, mark = card->selected()](const Ref<IInterior>& selected) {
                               // When the choice goes from one interior to another, the first card
                               // hides its mark and the second shows its own.
                               mark->setVisible(selected == interior);
                           }));
}

}  // namespace view

namespace model::interior {

// Hands the window to the application's queue and returns the handle of that offer.
Ref<view::IOfferHandle> ChooseInteriorWindow::display(const Ref<ILocationInteriorPlace>& place) {
    return view::offer(injector_.get<view::IApplicationView>()->windowsQueue(),
                       make<view::ChooseInteriorWindowView>(injector_, place));
}

}  // namespace model::interior
