#pragma once

#include "datafiles/model/text/text_item.h"
#include "platform/core/injector.h"
#include "screens/view/application/application_view.h"

namespace model::display {

/// Asks the player for patience: a line that stays above all windows until a result is there. The
/// preloaders need none and get none. Without a text it says "One moment…".
class WaitingWindow final : public virtual Object {
public:
    using Text = Ref<text::ITextItem>;

    explicit WaitingWindow(Inject in) : injector_(in.injector()), view_(in) {}

    /// This and `waitWithText` return `result` itself.
    Ref<IAsyncResult> wait(const Ref<IAsyncResult>& result) {
        return waitWithText(result, nullptr);
    }
    Ref<IAsyncResult> waitWithText(const Ref<IAsyncResult>& result, const Text& text);
    /// What it returns fails with "Timeout" when `result` takes longer.
    Ref<IAsyncResult> waitResultWithTimeout(const Ref<IAsyncResult>& result, int timeoutMs = 15000,
                                            const Text& text = nullptr);
    /// One line for as long as anybody holds this.
    Ref<ISuspendable> toSuspendable(const Text& text);

private:
    Injector& injector_;
    Later<view::IApplicationView> view_;
};
using IWaitingWindow = WaitingWindow;

}  // namespace model::display
