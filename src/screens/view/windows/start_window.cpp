#include "screens/view/windows/start_window.h"

#include "platform/core/time.h"
#include "screens/model/display/display_data.h"
#include "screens/utils/geom/rectangle_effects.h"
#include "screens/view/application/application_view.h"
#include "screens/view/windows/offer_handle.h"
#include "utils/flags/conditional_object_value.h"
#include "utils/trigger/on_triggered.h"

namespace view {

StartWindow::StartWindow(Ref<ClipBinding> layout)
    : LayoutWindow(std::move(layout),
                   make<ConditionalObjectValue>(Value(), [this] { return answered_; })) {}

Ref<IRectangleFitFromRatio> StartWindow::showEffect() {
    return ScaleRectangle::INSTANCE;
}

void StartWindow::answer(const Value& result) {
    if (!std::exchange(answered_, true)) close(result);
}

Ref<IAsyncResult> askAtStart(Injector& injector, std::function<Ref<StartWindow>()> makeWindow) {
    const auto result = make<PromiseResult>();
    // The question may come up before there is any view.
    Timers::once(&injector, 0, [&injector, makeWindow = std::move(makeWindow), result] {
        const auto ready = injector.get<model::display::IDisplayData>()->readyStatus();
        onTriggered(&injector, ready, [&injector, makeWindow, result] {
            offer(injector.get<IApplicationView>()->windowsQueue(), makeWindow())
                ->result()
                ->handle(&injector, handleToPromise(result));
        });
    });
    return result;
}

}  // namespace view
