/*
 * Turns a ratio of the way into a place, scale, rotation or alpha for the shadow, which the object
 * itself never gets. The two sliding effects start from a place measured once, while the growing
 * one reads the object on each call.
 */
#include "screens/view/effects/presentation_effects.h"

namespace view {

Rectangle PresentedPlace::of(const DisplayObject& object, double share) {
    if (object_.get() != &object) {
        object_ = &object;
        place_ = {object.x(), object.y(), object.width(), object.height()};
    }
    // A share at or beyond either end drops the object, so the next call measures it again.
    if (share <= 0 || share >= 1) object_ = {};
    return place_;
}

void SlideEffect::apply(const DisplayObject& object, DisplayObjectShadow& shadow, double ratio,
                        bool) {
    const double share = easing_(ratio);
    shadow.setPosition(direction_->placeOf(place_.of(object, share), share));
}

void DropDownEffect::apply(const DisplayObject& object, DisplayObjectShadow& shadow, double ratio,
                           bool showing) {
    const double size = 0.8 + 0.2 * (showing ? show_ : hide_)(ratio);
    const Point centre = object.parentBounds().centre();
    shadow.setPosition(centre + (Point{object.x(), object.y()} - centre) * size);
    shadow.setScaleX(object.scaleX() * size);
    shadow.setScaleY(object.scaleY() * size);
}

void SlideFromTopWithRotation::apply(const DisplayObject& object, DisplayObjectShadow& shadow,
                                     double ratio, bool) {
    const double share = easing_(ratio);
    const Rectangle place = place_.of(object, share);
    // With a height of 200 and a share of 0.25 the shadow stands 150 above its place, turned by
    // -1.5.
    shadow.setPosition(place.x, place.y + place.height * (share - 1));
    shadow.setRotation(2 * (share - 1));
    shadow.setAlpha(share);
}

}  // namespace view
