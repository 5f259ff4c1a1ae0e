#pragma once

#include <string>
#include <utility>

#include "platform/display/easing.h"
#include "screens/view/effects/presentation.h"
#include "utils/enum.h"

namespace view {

/// The side from which something slides in, by its whole width or height.
class SlideDirection final : public Enum<SlideDirection> {
public:
    static Constant FROM_LEFT, FROM_RIGHT, FROM_BOTTOM, FROM_TOP;
    static Constant FROM_BOTTOM_LEFT, FROM_BOTTOM_RIGHT, FROM_TOP_LEFT, FROM_TOP_RIGHT;

    SlideDirection(std::string name, Point away) : Enum(std::move(name)), away_(away) {}

    /// Where something with this place and size stands after a share of its way.
    Point placeOf(const Rectangle& place, double share) const {
        return {place.x + place.width * away_.x * (1 - share),
                place.y + place.height * away_.y * (1 - share)};
    }

private:
    const Point away_;
};
inline SlideDirection::Constant SlideDirection::FROM_LEFT = define("from_left", Point{-1, 0});
inline SlideDirection::Constant SlideDirection::FROM_RIGHT = define("from_right", Point{1, 0});
inline SlideDirection::Constant SlideDirection::FROM_BOTTOM = define("from_bottom", Point{0, 1});
inline SlideDirection::Constant SlideDirection::FROM_TOP = define("from_top", Point{0, -1});
inline SlideDirection::Constant SlideDirection::FROM_BOTTOM_LEFT =
    define("from_bottom_left", Point{-1, 1});
inline SlideDirection::Constant SlideDirection::FROM_BOTTOM_RIGHT =
    define("from_bottom_right", Point{1, 1});
inline SlideDirection::Constant SlideDirection::FROM_TOP_LEFT =
    define("from_top_left", Point{-1, -1});
inline SlideDirection::Constant SlideDirection::FROM_TOP_RIGHT =
    define("from_top_right", Point{1, -1});

/// Where the object of an effect stands. It is measured once for each way: what changes in the
/// object meanwhile doesn't make the shadow jump.
class PresentedPlace {
public:
    Rectangle of(const DisplayObject& object, double share);

private:
    Weak<const DisplayObject> object_;
    Rectangle place_;
};

/// Slides in, and back to where it came from.
class SlideEffect final : public IPresentationEffect {
public:
    explicit SlideEffect(SlideDirection* direction, Easing easing = easing::easeOut)
        : direction_(direction), easing_(std::move(easing)) {}

    void apply(const DisplayObject& object, DisplayObjectShadow& shadow, double ratio,
               bool showing) override;

private:
    SlideDirection* const direction_;
    const Easing easing_;
    PresentedPlace place_;
};

/// Grows about its centre to its full size, a little beyond it at first.
class DropDownEffect final : public IPresentationEffect {
public:
    explicit DropDownEffect(Easing show = easing::easeOutBack, Easing hide = easing::easeOutBack)
        : show_(std::move(show)), hide_(std::move(hide)) {}

    void apply(const DisplayObject& object, DisplayObjectShadow& shadow, double ratio,
               bool showing) override;

private:
    const Easing show_;
    const Easing hide_;
};

/// Swings down from above while it fades in.
class SlideFromTopWithRotation final : public IPresentationEffect {
public:
    explicit SlideFromTopWithRotation(Easing easing = easing::easeOut)
        : easing_(std::move(easing)) {}

    void apply(const DisplayObject& object, DisplayObjectShadow& shadow, double ratio,
               bool showing) override;

private:
    const Easing easing_;
    PresentedPlace place_;
};

}  // namespace view
