#pragma once

#include <functional>

#include "platform/core/injector.h"
#include "screens/view/windows/window_roles.h"
#include "utils/async/async_result.h"

namespace view {

/// A question without whose answer the game can't start. It covers the preloader, and neither the
/// back key nor a touch beside it closes it.
class StartWindow : public LayoutWindow,
                    public IWindowWithPresentationEffect,
                    public IWindowWithColoredBackground {
public:
    explicit StartWindow(Ref<ClipBinding> layout);

    void destroyWindow() override { destroy(); }
    Ref<IRectangleFitFromRatio> showEffect() override;
    double coloredBackgroundAlpha() const override { return 0; }

protected:
    /// Closes it. Only the first answer counts.
    void answer(const Value& result);

private:
    bool answered_ = false;
};

/// Opens a window as soon as there are pictures and texts for it, and gives what it closes with.
Ref<IAsyncResult> askAtStart(Injector& injector, std::function<Ref<StartWindow>()> makeWindow);

}  // namespace view
