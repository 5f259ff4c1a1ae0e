#include "screens/model/display/waiting_window.h"

#include "screens/view/windows/waiting_window_view.h"
#include "utils/async/async_results.h"
#include "utils/trigger/on_triggered.h"

namespace model::display {

Ref<IAsyncResult> WaitingWindow::waitWithText(const Ref<IAsyncResult>& result, const Text& text) {
    if (view::isRealScreen(view_->activeScreen())) {
        view_->windowsQueue().appendWindow(make<view::WaitingWindowView>(
            ui::notification_line_normal::create(injector_, "waiting_notification_line"), result,
            text));
    }
    return result;
}

Ref<IAsyncResult> WaitingWindow::waitResultWithTimeout(const Ref<IAsyncResult>& result,
                                                       int timeoutMs, const Text& text) {
    return waitWithText(make<AsyncResultWithTimeout>(result, timeoutMs), text);
}

Ref<ISuspendable> WaitingWindow::toSuspendable(const Text& text) {
    const auto held = make<SuspendedTrigger>(true);
    held->triggerSignal().add(this, [this, text](ITrigger& holds) {
        if (!holds.triggerValue()) return;
        const auto over = make<PromiseResult>();
        suspendWhileTriggered(&holds, promiseToSuspended(true, over));
        waitWithText(over, text);
    });
    return held;
}

}  // namespace model::display
