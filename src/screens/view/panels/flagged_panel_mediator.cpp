/*
 * Slides a panel in while the flags of the top window hold its class, and out otherwise. `init()`
 * sets the first state, and each change in the window queue asks `wanted()` again.
 */
#include "screens/view/panels/flagged_panel_mediator.h"

#include "screens/view/application/application_view.h"
#include "screens/view/effects/presentation_effects.h"
#include "screens/view/windows/window_roles.h"

namespace view {

FlaggedPanelMediator::FlaggedPanelMediator(Inject in, DisplayObject* panel, Class flag)
    : panel_(panel), flag_(flag), application_(in), clock_(in) {}

void FlaggedPanelMediator::init() {
    const auto slide = make<SlideEffect>(SlideDirection::FROM_RIGHT, easing::easeOutBack);
    presentation_ = make<Presentation>(clock_, panel_, slide);
    // A new presentation is in place already, so it is hidden without a way, or the panel would be
    // seen sliding off.
    if (!wanted()) presentation_->hide(true);
    application_->windowsQueue().propertyChangedSignal().add(
        this, [this] { presentation_->setVisible(wanted()); });
}

bool FlaggedPanelMediator::wanted() const {
    auto* top = dynamic_cast<IWindowWithFlags*>(application_->windowsQueue().topWindow());
    // No window, or one without flags, leaves this null and the panel hidden.
    const Ref<ISet> flags = top ? top->windowFlags() : nullptr;
    return flags && flags->has(flag_);
}

void FlaggedPanelMediator::onDestroy() {
    if (!presentation_) return;
    presentation_->hide(true);
    presentation_->release();
}

}  // namespace view
