#pragma once

#include <map>

#include "platform/core/context.h"
#include "platform/core/logger.h"
#include "screens/view/application/application_view.h"
#include "screens/view/application/back_button_service.h"
#include "screens/view/windows/screen_blur_map.h"

namespace view {

/// Looks after the screen that is shown: gives windows their mediators, lays their effects on what
/// is below them, and works the screen's back button.
class ScreenMediator final : public Mediator {
public:
    explicit ScreenMediator(Inject in);
    void init() override;

protected:
    void onDestroy() override { effects_.clear(); }

private:
    void driveBackButton(Button& button);
    void windowAdded(IWindow& window);
    void windowRemoved(IWindow& window);
    void updateEffects();
    Ref<IWindowBlurEffect> effectOf(const Ref<IWindow>& window) const;

    MediatorMap& mediators_;
    Ref<ILogger> logger_;
    Ref<IScreenView> screen_;
    Ref<IWindowsQueue> queue_;
    Ref<IBackButtonService> backButton_;
    Ref<IActiveClock> clock_;

    const Ref<IWindowBlurEffect> defaultEffect_ = make<DefaultWindowEffect>();
    ScreenBlurMap effects_;
    /// For windows that can be disabled.
    std::map<const IWindow*, Slot> enabledChanges_;
};

}  // namespace view
