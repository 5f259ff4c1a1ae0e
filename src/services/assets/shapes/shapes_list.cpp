/*
 * Reads the outlines of pictures from parsed data and tells whether a point hits one. The
 * constructor checks the data as it goes and throws a `DataError` when a part is missing, so no
 * half-filled list comes into use. A later lookup of an unknown name gives null, which `HitArea`
 * takes as a plain rectangle.
 */
#include "services/assets/shapes/shapes_list.h"

#include "platform/core/error.h"

namespace assets {
namespace {

Value member(const Value& value, const char* name) {
    const Value found = value.record() ? value.record()->get(name) : Value();
    if (found.isUndefined()) throw DataError("A shape without \"" + std::string(name) + "\"");
    return found;
}

/// They are there as long as their owner.
const std::vector<Value>& members(const Value& owner, const char* name) {
    const Value found = member(owner, name);
    if (!found.list()) throw DataError("Shapes are lists");
    return found.list()->items;
}

Point toPoint(const Value& value) {
    return {member(value, "x").toNumber(), member(value, "y").toNumber()};
}

}  // namespace

bool HitArea::contains(const Point& point) const {
    if (!shape) return Rectangle{0, 0, width, height}.contains(point);
    // `point` counts y downwards from the upper edge, the outline upwards, and both directions are
    // divided by the width. In a picture of 200 by 100, (50, 80) becomes (0.25, 0.1).
    return shape->polygon.contains({point.x / width, (height - point.y) / width});
}

ShapesList::ShapesList(const Value& file) {
    for (const Value& body : members(file, "rigidBodies")) {
        Polygon outline;
        const std::vector<Value>& shapes = members(body, "shapes");
        if (shapes.empty()) throw DataError("A body without a shape");
        for (const Value& each : members(shapes.front(), "vertices")) {
            outline.corners.push_back(toPoint(each));
        }
        shapes_[member(body, "name").toText()] =
            make<Shape>(toPoint(member(body, "origin")), std::move(outline));
    }
}

Ref<Shape> ShapesList::getShape(const std::string& textureName) const {
    const auto found = shapes_.find(textureName);
    return found == shapes_.end() ? nullptr : found->second;
}

}  // namespace assets
