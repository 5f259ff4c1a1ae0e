/*
 * Shows the buttons that a question offers and turns a click on one into the window's result. The
 * view hides what isn't offered, and the mediator ties the clicks to closing.
 */
#include "screens/view/windows/confirm_window.h"

#include <algorithm>

namespace view {

void ConfirmWindowView::init() {
    for (WindowResult* result :
         Buttons{WindowResult::CLOSE, WindowResult::SUCCESS, WindowResult::DISCARD}) {
        DisplayObject* button = clip().getElement("#button_" + result->name());
        // A layout may lack some of the buttons, even offered ones.
        if (!button) continue;
        const bool offered = std::ranges::find(buttons_, result) != buttons_.end();
        button->setVisible(offered);
        if (!offered) button->setScaleX(0);  // it takes no room, either
    }
}

void ConfirmWindowMediator::init() {
    // Asked through the virtual getter, so a window with another name for it works too. Without
    // this button there would be no way to agree, hence the error.
    Button* confirm = window_->button_confirm();
    if (!confirm) throw Error(window_->toString() + " has no #button_confirm");
    confirm->clicked.add(this, CloseWindowWith(*window_, WindowResult::SUCCESS));
    window_->clip().bind(
        this, {{"button_close_clicked", CloseWindowWith(*window_, WindowResult::CLOSE),
                ClipBinding::OPTIONAL},
               {"button_discard_clicked", CloseWindowWith(*window_, WindowResult::DISCARD),
                ClipBinding::OPTIONAL}});
}

}  // namespace view
