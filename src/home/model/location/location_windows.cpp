/*
 * Puts up two windows: one for a place that isn't open yet, and one that explains power. The first
 * is queued only once the clouds have closed, and its buttons send the request to unlock that
 * place. The second shows its pictures together with a dialog chosen by what the next place still
 * needs, and the end of either one ends the other.
 */
#include "home/model/location/location_windows.h"

#include <algorithm>

#include "data/dialogs.h"
#include "home/model/location/current_location.h"
#include "home/model/location/location_unlock.h"
#include "home/view/location/locked_location_window_view.h"
#include "home/view/windows/powerWindow/power_tutorial_window_view.h"
#include "player/model/profile/profile.h"
#include "screens/model/diary/dialog.h"
#include "screens/model/display/clounds.h"
#include "screens/view/application/application_view.h"
#include "ui/dialog_power_tutorial_part.h"
#include "utils/trigger/on_triggered.h"

namespace model::location {

void LockedLocationWindow::display(const Ref<LocationAsset>& location) {
    if (shown_) shown_->release();
    const auto window = injector_.create<view::LockedLocationWindowView>(location);
    const auto request = [this](view::LockedLocationWindowView& shown) {
        injector_.get<NtfRequestLocationUnlock>()->call(shown.location());
    };
    for (Button* each : {window->confirmButton(), window->timerButton()}) {
        each->clicked.add(window.get(), [request, shown = window.get()] { request(*shown); });
    }

    const auto clouds = injector_.get<display::IClounds>();
    const Ref<ISuspended> cover = clouds->request(this);
    const auto proxy = make<view::OfferHandleProxy>();
    // Set before the wait begins, so the comparison in the callback holds even if that runs at
    // once.
    shown_ = proxy;
    onTriggered(this, clouds->closedStatus(), [this, window, cover, proxy] {
        // Releases the cover on both ways out, also when this window has been replaced and is
        // never offered. Otherwise the request for clouds would stay open.
        const Finally open([cover] { cover->release(); });
        if (shown_ != proxy) return;  // another place was asked for meanwhile
        proxy->setHandle(
            view::offer(injector_.get<view::IApplicationView>()->windowsQueue(), window));
    });
}

// Takes the first place in list order that isn't open and names the first thing that holds it up:
// the wait, then power, levels and price. With 500 power of 600 needed, the answer is about power,
// even if levels and coins are short too.
std::string PowerTutorialWindow::answer() const {
    using data::Dialogs;
    const auto world = injector_.get<ICurrentLocation>();
    const auto& places = injector_.get<LocationAssetsList>()->list();
    const auto asleep = std::ranges::find_if(
        places, [&](const auto& each) { return !world->getStatus(each)->opened(); });
    if (asleep == places.end()) return Dialogs::All_places_awake;

    const LocationAsset& next = **asleep;
    const Ref<ILocationStatus> status = world->getStatus(*asleep);
    if (status->unlocked()) return Dialogs::Next_place_is_waking;
    // Exactly the power asked for is enough.
    if (injector_.get<ITotalLocationsPower>()->totalPower() < next.unlockPower) {
        return Dialogs::Not_enough_location_power;
    }
    if (!status->enabledStatus()->triggerValue()) return Dialogs::Next_place_needs_levels;
    const auto& price = next.unlockPrice;
    const auto owner = injector_.get<profile::IProfile>();
    // A place without a price counts as payable, and the null check has to come before the price
    // is read.
    const bool payable = !price || owner->coins(price->currency())->canTake(price->amount());
    return payable ? Dialogs::Next_place_is_ready : Dialogs::Next_place_needs_nuts;
}

Ref<view::IOfferHandle> PowerTutorialWindow::display() {
    const auto window = make<view::PowerTutorialWindowView>(
        ui::dialog_power_tutorial_part::create(injector_), injector_.get<Clock>());
    const auto dialog = injector_.get<diary::IDialogs>()
                            ->dialog(answer(), false)
                            ->onScreen("home|travel|game")
                            ->onLayout("application")
                            ->show();
    dialog->addCompleteListener(window.get(), [shown = window.get()] { shown->close(); });
    const auto handle =
        view::offer(injector_.get<view::IApplicationView>()->windowsQueue(), window);
    // Who closes the pictures has heard enough.
    handle->result()->handle(nullptr, [dialog](const Value&, const Value&) { dialog->complete(); });
    return handle;
}

}  // namespace model::location
