/*
 * Shows a corner panel while somebody holds it and moves the thing inside between two positions.
 * Sliding belongs to the presentation and ducking to tweens, so the two can run at the same time.
 */
#include "home/view/home/overlay_corner.h"

#include "platform/display/tween.h"
#include "utils/trigger/trigger_handler.h"

namespace view {

OverlayCorner::OverlayCorner(Ref<IActiveClock> clock, DisplayObject* panel,
                             const Ref<SlideEffect>& effect, DisplayObject* thing,
                             const Point& aside)
    : clock_(std::move(clock)), thing_(thing), aside_(aside) {
    IPresentation* presentation = hold(make<Presentation>(clock_, Ref(panel), effect));
    presentation->hide(true);
    hold(make<TriggerHandler>(
        wanted_, [presentation](bool visible) { presentation->setVisible(visible); }));
}

void OverlayCorner::moveTo(const Point& place) {
    // Without this, a duck() during a rise() would leave two tweens pulling at one position.
    clock_->removeTweens(thing_.get());
    const auto tween = make<Tween>(thing_.get(), 0.35, easing::easeInOutBack);
    tween->moveTo(place.x, place.y);
    clock_->add(tween);
}

}  // namespace view
