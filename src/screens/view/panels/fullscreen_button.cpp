/*
 * Ties a button to the full-screen state of the window: a click flips the state, and the icons
 * inside the button follow it.
 */
#include "screens/view/panels/fullscreen_button.h"

#include "services/model/platform/device_class.h"

namespace view {

FullscreenButtonMediator::FullscreenButtonMediator(Inject in)
    : button_(in.get<IFullscreenButton>()->fullscreenButton()), window_(in), device_(in) {}

void FullscreenButtonMediator::init() {
    const bool allowed = device_->allowsFullScreen();
    button_->setVisible(allowed);
    button_->setScale(allowed ? 1 : 0);
    updateIcon();
    // This also catches changes that don't come from the button.
    window_->fullScreenChanged.add(this, [this] { updateIcon(); });
    button_->clicked.add(this, [this] {
        window_->setFullScreen(!window_->fullScreen());
        updateIcon();
    });
}

void FullscreenButtonMediator::updateIcon() {
    const auto show = [this](const char* name, bool shown) {
        // A button that lacks one of the icons is left as it is.
        if (DisplayObject* icon = button_->findByName(name)) icon->setVisible(shown);
    };
    // Just one of the two is meant to show: "fullscreen_in" in a window, "fullscreen_out" on the
    // whole screen.
    show("fullscreen_in", !window_->fullScreen());
    show("fullscreen_out", window_->fullScreen());
}

}  // namespace view
