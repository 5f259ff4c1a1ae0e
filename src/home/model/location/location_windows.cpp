#include "home/model/location/location_windows.h"

#include "data/dialogs.h"
#include "home/model/location/location_unlock.h"
#include "home/view/location/locked_location_window_view.h"
#include "home/view/windows/powerWindow/power_tutorial_window_view.h"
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
    shown_ = proxy;
    onTriggered(this, clouds->closedStatus(), [this, window, cover, proxy] {
        const Finally open([cover] { cover->release(); });
        if (shown_ != proxy) return;  // another place was asked for meanwhile
        proxy->setHandle(
            view::offer(injector_.get<view::IApplicationView>()->windowsQueue(), window));
    });
}

Ref<view::IOfferHandle> PowerTutorialWindow::display() {
    const auto window = make<view::PowerTutorialWindowView>(
        ui::dialog_power_tutorial_part::create(injector_), injector_.get<Clock>());
    injector_.get<diary::IDialogs>()
        ->dialog(data::Dialogs::Not_enough_location_power, false)
        ->onScreen("home|travel|game")
        ->onLayout("application")
        ->show()
        ->addCompleteListener(window.get(), [shown = window.get()] { shown->close(); });
    return view::offer(injector_.get<view::IApplicationView>()->windowsQueue(), window);
}

}  // namespace model::location
