/*
 * Presses the button only if a hit test at its centre finds it or something inside it, so whatever
 * covers the button blocks the key too.
 */
#include "screens/view/application/leave_key.h"

#include "platform/display/stage.h"

namespace view {

void LeaveKey::backButtonClicked() {
    if (!button_ || !button_->stage()) return;
    const DisplayObject* hit = button_->stage()->hitTest(button_->bounds(nullptr).centre());
    while (hit && hit != button_.get()) hit = hit->parent();
    if (hit) button_->clicked.dispatch(*button_);
}

}  // namespace view
