/*
 * Starts the reveal of the window's five picture groups when the window is initialised, using the
 * clock it was given.
 */
#include "player/view/windows/nutsWindow/nuts_tutorial_window_view.h"

#include "tutorial/view/tutorial/reveal_pictures.h"
#include "ui/dialog_nuts_tutorial_part.h"

namespace view {

NutsTutorialWindowView::NutsTutorialWindowView(const Ref<ui::dialog_nuts_tutorial_part>& layout,
                                               Ref<Clock> clock)
    : LayoutWindow(layout), layout_(*layout), clock_(std::move(clock)) {}

void NutsTutorialWindowView::init() {
    // Each entry's number is 0.2 above the last, which sets the order from group0 to group4. The
    // first group has no arrow, hence the null.
    revealPictures(*clock_, {{layout_.group0(), nullptr, 0.2},
                             {layout_.group1(), layout_.arrow1(), 0.4},
                             {layout_.group2(), layout_.arrow2(), 0.6},
                             {layout_.group3(), layout_.arrow3(), 0.8},
                             {layout_.group4(), layout_.arrow4(), 1}});
}

}  // namespace view
