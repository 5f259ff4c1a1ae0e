#pragma once

#include <vector>

#include "platform/display/display_object.h"

// Where butterflies fly and rest. Their places are (x, y, h): `x` and the line on the ground `y`
// are those of the scene, `h` is the height above that line.

namespace model::locationGlider {

/// A point at which a butterfly can fly, and on which it may sit.
class IGliderTarget : public virtual Object {
public:
    virtual double gliderTargetX() const = 0;
    virtual double gliderTargetY() const = 0;
    virtual double gliderTargetH() const = 0;
    /// Whether it can sit there.
    virtual bool isGliderTargetPlaceble() const = 0;
    /// Whether it can be chosen, and kept, now.
    virtual bool isGliderTargetAvaliable() const = 0;
};

/// A view with such points: a flower, a bench. Each brings a butterfly with it.
class IGliderPlace : public virtual Object {
public:
    virtual DisplayObject* gliderPlaceView() = 0;
    /// Those that there are at the moment.
    virtual std::vector<Ref<IGliderTarget>> gliderPlacePoints() = 0;
};

}  // namespace model::locationGlider
