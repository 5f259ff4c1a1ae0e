/*
 * Plays an icon's arrival or departure with two tracks read at the same time: one scales the root,
 * the other the face inside it. Each track has a start value, then pairs of duration and target.
 */
#include "home/view/panelNotifies/scale_zoom.h"

#include "screens/utils/tween/track.h"
#include "utils/workflow/suspended.h"

namespace view::panelNotifies {

void ScaleZoom::start(const Ref<ISuspended>& done) {
    RewardZoom::start(make<SuspendedCollection>(done, input_->suspend(this)));
}

void ScaleZoom::show(DisplayObject& root, double scale) {
    root.setScale(scale);
    // The face is held weakly and may go before the animation ends.
    if (face_) face_->setScale(growth_->getRatio(time_));
}

// The root grows for 0.3 and the face waits for 0.4, so the room is there before the icon appears.
ScaleZoomOnAnimation::ScaleZoomOnAnimation(DisplayObject* root, DisplayObject* face,
                                           Ref<ISuspendable> input)
    : ScaleZoom(root, track(0, {{0.3, 1}, {0.9, 1}}), face,
                track(0, {{0.4, 0}, {0.7, 1, easing::easeOutBack}}), 70, std::move(input)) {}

ScaleZoomOffAnimation::ScaleZoomOffAnimation(DisplayObject* root, DisplayObject* face,
                                             Ref<ISuspendable> input)
    : ScaleZoom(root, track(1, {{0.9, 1}, {0.3, 0, easing::easeInBack}}), face,
                track(1, {{0.7, 0, easing::easeInBack}}), 0, std::move(input)) {}

}  // namespace view::panelNotifies
