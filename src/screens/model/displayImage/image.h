#pragma once

#include <string>

#include "platform/display/display_object.h"
#include "screens/utils/geom/point_in_rect.h"
#include "screens/utils/geom/rectangle_strategies.h"
#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model::displayImage {

/// One picture on the screen. The layout calls may come before the picture has loaded, and can be
/// chained:
///
///     icon_ = asset->icon()->display(place)->withBounds();
///
/// Releasing it takes the picture away; it ends by itself with the place that it is in.
class IImageHandle : public virtual ISuspended {
public:
    /// Turns true once, when the picture is there or is known to be missing.
    virtual Ref<ITrigger> loaded() const = 0;
    /// Something else is shown now.
    virtual Signal<>& changed() = 0;

    // Rectangles lie in the space of the place.

    /// Sizes it for a rectangle.
    virtual IImageHandle* fit(const Rectangle& rectangle, IRectangleFitStragegy* strategy) = 0;
    /// Which of its own points stands at the origin of the place.
    virtual IImageHandle* pivot(Ref<IPointInRect> point) = 0;
    /// Places it in a rectangle.
    virtual IImageHandle* align(const Rectangle& rectangle, IRectangleAlignStrategy* strategy) = 0;
    /// Sizes and places it in the invisible rectangle that the layout calls "@bounds", if there is
    /// one.
    virtual IImageHandle* withBounds(
        IRectangleFitStragegy* fitting = RectangleFitStragegy::FIT,
        IRectangleAlignStrategy* aligning = RectangleAlignStrategy::CENTER) = 0;

    /// Shows the picture's variant of that name. Tells whether it has one.
    virtual bool setState(const std::string& name) = 0;
};

/// A picture that data files, windows and panels hand about: it can be shown any number of times.
class IImage : public virtual Object {
public:
    /// Shows it in `place`, on top of what is there.
    virtual Ref<IImageHandle> display(Container* place) = 0;
    /// Keeps what it needs in memory until the handle is released.
    virtual Ref<ISuspended> preload(Object* owner) = 0;

    // Pictures can be stored as two texts: the name of the factory that makes them again, and what
    // it makes them from. Some kinds can't, and say so with an error.

    virtual std::string deserializer() const = 0;
    virtual std::string serializeToString() const = 0;
};

/// Makes stored pictures again. The container gives each factory by the name that `deserializer`
/// says.
class IImageFactory : public virtual Object {
public:
    virtual Ref<IImage> produce(const std::string& source) = 0;
};

}  // namespace model::displayImage
