/*
 * Fills a three-part layout with pictures, offers it as a window in the application's queue and
 * ties its closing to a tap on the stage. The pictures are placed and hidden before the window is
 * offered. The handle returned to the caller is the same one the tap gets.
 */
#include "tutorial/view/tutorial/tutorial_steps_window.h"

#include "screens/utils/display/release_on_tap.h"
#include "screens/view/application/application_view.h"
#include "tutorial/view/tutorial/reveal_pictures.h"
#include "ui/dialog_tutorial_part.h"

namespace model::tutorial {

Ref<view::IOfferHandle> TutorialStepsWindow::display3steps(const Picture& first,
                                                           const Picture& second,
                                                           const Picture& third) {
    const auto layout = ui::dialog_tutorial_part::create(injector_);
    const auto window = make<view::LayoutWindow>(layout);
    for (const auto& [picture, place] : {std::pair(first, layout->group01image()),
                                         std::pair(second, layout->group02image()),
                                         std::pair(third, layout->group03image())}) {
        picture->display(place)->pivot(PointByRatio::CENTER);
    }
    // The groups are animated, not the image places filled above. A rise takes 0.4 seconds, so the
    // first runs from 0.2 to 0.6 and overlaps the second, from 0.4 to 0.8; the third starts as the
    // second ends.
    view::revealPictures(*injector_.get<Clock>(), {{layout->group01(), nullptr, 0.2},
                                                   {layout->group02(), layout->arrow1(), 0.4},
                                                   {layout->group03(), layout->arrow2(), 0.8}});

    view::IApplicationView& view = *injector_.get<view::IApplicationView>();
    const Ref<view::IOfferHandle> handle = view::offer(view.windowsQueue(), window);
    const auto untilTouched = make<ReleaseOnTap>(*view.stage(), handle);
    return handle;
}

}  // namespace model::tutorial
