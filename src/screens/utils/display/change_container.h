#pragma once

#include "platform/display/display_object.h"
#include "utils/package.h"

namespace utils {

/// Where a point of the source's space lies in the target's. Both are in one tree.
inline Point getTargetContainerPosition(const DisplayObject& target, const Point& point,
                                        const DisplayObject& source) {
    return source.transformTo(&target).apply(point);
}

/// Puts an object on top of another container, where it stays at its place on the screen. Gives its
/// new place.
inline Point changeContainer(const Ref<DisplayObject>& object, Container& target) {
    const Container* parent = object->parent();
    const Point place{object->x(), object->y()};
    const Point there = parent ? getTargetContainerPosition(target, place, *parent) : place;
    target.addChild(object);
    object->setPosition(there);
    return there;
}

}  // namespace utils
