/*
 * Reveals three pictures in turn on the clock it is given; the second and third each come with an
 * arrow.
 */
#include "home/view/windows/powerWindow/power_tutorial_window_view.h"

#include "tutorial/view/tutorial/reveal_pictures.h"

namespace view {

void PowerTutorialWindowView::init() {
    revealPictures(*clock_, {{layout_.group01(), nullptr, 0.2},
                             {layout_.group02(), layout_.arrow1(), 0.4},
                             {layout_.group03(), layout_.arrow2(), 0.8}});
}

}  // namespace view
