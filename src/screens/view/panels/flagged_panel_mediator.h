#pragma once

#include "platform/core/context.h"
#include "screens/view/effects/presentation.h"

namespace view {

class ApplicationView;

/// Keeps a panel at the right edge of a screen out of sight, unless the window on top names it in
/// its flags: the pause window asks for the sound toggles.
class FlaggedPanelMediator : public Mediator {
public:
    void init() override;

protected:
    FlaggedPanelMediator(Inject in, DisplayObject* panel, Class flag);
    void onDestroy() override;

private:
    bool wanted() const;

    Ref<DisplayObject> panel_;
    const Class flag_;
    Ref<ApplicationView> application_;
    Ref<IActiveClock> clock_;
    Ref<IPresentation> presentation_;
};

}  // namespace view
