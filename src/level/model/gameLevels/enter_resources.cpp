/*
 * Connects the player's lives to the rest of the game: a whole number for display, a panel, and an
 * offer that restores them.
 */
#include "level/model/gameLevels/enter_resources.h"

#include "level/view/gameLevels/health_resource_display.h"
#include "rewards/model/offers/health_offer.h"
#include "utils/binding/value_handle.h"

namespace model::gameLevels {

void HealthResource::init() {
    // The scale holds a fraction while lives refill, and the cast drops it: 4.8 is shown as 4, so
    // a life counts only when it is complete.
    hold(make<ValueHandle>(scale_, "value",
                           [this](double lives) { amount_->setValue(static_cast<int>(lives)); }));
}

Ref<ISuspended> HealthResource::displayToPanel(Button& button, Container& container,
                                               assets::LocalizableTextField& textField) {
    return injector_.create<view::gameLevels::HealthResourceDisplay>(this, button, container,
                                                                     textField);
}

Ref<IAsyncResult> HealthResource::restoreAll(bool fromGameScreen) {
    return injector_.get<offers::IHealthOffer>()->request(this, true, fromGameScreen)->result();
}

}  // namespace model::gameLevels
