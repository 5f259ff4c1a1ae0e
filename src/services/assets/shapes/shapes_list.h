#pragma once

#include <map>
#include <string>
#include <string_view>

#include "platform/core/object.h"
#include "platform/core/value.h"
#include "platform/display/geometry.h"
#include "utils/package.h"

namespace assets {

/// The outline of a picture that isn't a rectangle. Both directions count in widths of the picture,
/// y upwards from its lower edge.
struct Shape final : public virtual Object {
    Shape(const Point& origin, Polygon outline) : pivot(origin), polygon(std::move(outline)) {}

    const Point pivot;
    const Polygon polygon;
};

/// A shape in its place: says whether a touch hits a picture of that size. Without a shape, the
/// whole rectangle does.
struct HitArea {
    Ref<Shape> shape;
    double width = 0;
    double height = 0;

    bool contains(const Point& point) const;
};
using IHitArea = HitArea;
using HitAreaStatic = HitArea;

/// The shapes of all pictures that have one, by the names of their textures.
class ShapesList final : public virtual Object {
public:
    /// The file, see docs/formats.md.
    explicit ShapesList(const Value& file);

    /// Null when the picture is a rectangle.
    Ref<Shape> getShape(const std::string& textureName) const;
    HitArea getHitAreaStatic(const std::string& textureName, double width, double height) const {
        return {getShape(textureName), width, height};
    }

private:
    std::map<std::string, Ref<Shape>> shapes_;
};

}  // namespace assets
