/*
 * Keeps a list of filled polygons and draws them as plain coloured triangles. Rectangles, ellipses
 * and circles all become polygons, which are cut into triangles once, when they are added, so that
 * rendering only hands them on. The outlines are kept as well, because bounds and hit tests work
 * on them rather than on the triangles.
 */
#include <cmath>
#include <numbers>

#include "platform/display/images.h"
#include "platform/display/painter.h"

namespace {

// Twice the signed area of the triangle: (0, 0), (1, 0), (1, 1) gives 1, the same corners
// backwards give -1, and three points on a line give 0.
double turnOf(const Point& a, const Point& b, const Point& c) {
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

/// Cuts a polygon into triangles, ear by ear.
std::vector<uint16_t> triangulate(const std::vector<Point>& corners) {
    // Indices of the corners that aren't cut off yet, in the order of the outline.
    std::vector<uint16_t> left;
    double area = 0;
    for (size_t i = 0; i < corners.size(); ++i) {
        left.push_back(static_cast<uint16_t>(i));
        area += turnOf({}, corners[i], corners[(i + 1) % corners.size()]);
    }
    // Polygons may run either way round. Multiplying each turn by this sign makes convex corners
    // positive in both cases.
    const double side = area < 0 ? -1 : 1;

    std::vector<uint16_t> triangles;
    const auto isEar = [&](size_t at) {
        const size_t count = left.size();
        const Point& a = corners[left[(at + count - 1) % count]];
        const Point& b = corners[left[at]];
        const Point& c = corners[left[(at + 1) % count]];
        // Corners that point inwards or lie on a straight line are no ears.
        if (turnOf(a, b, c) * side <= 0) return false;
        for (const uint16_t index : left) {
            const Point& p = corners[index];
            // Compared by place, not by index, so a second corner at the same spot doesn't block
            // the ear.
            if (p == a || p == b || p == c) continue;
            if (turnOf(a, b, p) * side >= 0 && turnOf(b, c, p) * side >= 0 &&
                turnOf(c, a, p) * side >= 0) {
                return false;
            }
        }
        return true;
    };
    // Each round cuts off one corner, so the loop ends after n - 2 triangles: five corners give
    // three, and fewer than three give none.
    while (left.size() >= 3) {
        size_t ear = 0;
        while (ear < left.size() && !isEar(ear)) ++ear;
        // A line that crosses itself may have no ears left: any corner will do.
        if (ear == left.size()) ear = 0;
        const size_t count = left.size();
        triangles.insert(triangles.end(),
                         {left[(ear + count - 1) % count], left[ear], left[(ear + 1) % count]});
        left.erase(left.begin() + static_cast<ptrdiff_t>(ear));
    }
    return triangles;
}

}  // namespace

void Canvas::clear() {
    // The fill stays as it was set.
    shapes_.clear();
    setRequiresRedraw();
}

void Canvas::beginFill(uint32_t rgb, double alpha) {
    fill_ = rgb;
    fillAlpha_ = alpha;
}

void Canvas::drawPolygon(const std::vector<Point>& corners) {
    shapes_.push_back({{corners}, triangulate(corners), fill_, fillAlpha_});
    setRequiresRedraw();
}

void Canvas::drawRectangle(double x, double y, double width, double height) {
    drawPolygon({{x, y}, {x + width, y}, {x + width, y + height}, {x, y + height}});
}

void Canvas::drawEllipse(double x, double y, double width, double height) {
    // So many corners that no edge strays from the curve by more than a tenth of a unit.
    const double radius = std::max({width, height, 1.0}) / 2;
    // With n corners an edge strays by about radius * pi² / (2 * n²); a tenth of a unit gives n =
    // pi * sqrt(5 * radius). A radius of 100 takes 70 corners, and from about 1328 on the limit of
    // 256 holds.
    const int corners =
        std::clamp(static_cast<int>(std::numbers::pi * std::sqrt(5 * radius)), 16, 256);
    std::vector<Point> outline;
    for (int i = 0; i < corners; ++i) {
        const double angle = 2 * std::numbers::pi * i / corners;
        outline.push_back(
            {x + width / 2 * (1 + std::cos(angle)), y + height / 2 * (1 + std::sin(angle))});
    }
    drawPolygon(outline);
}

void Canvas::drawCircle(double x, double y, double radius) {
    drawEllipse(x - radius, y - radius, radius * 2, radius * 2);
}

Rectangle Canvas::ownBounds() const {
    if (shapes_.empty()) return {};
    Rectangle bounds = shapes_.front().outline.bounds();
    for (const Shape& each : shapes_) bounds = bounds.united(each.outline.bounds());
    return bounds;
}

// Goes by outlines alone: a shape with an alpha of 0 covers as well.
bool Canvas::covers(const Point& point) const {
    for (const Shape& each : shapes_) {
        if (each.outline.contains(point)) return true;
    }
    return false;
}

void Canvas::render(Painter& painter) {
    std::vector<Vertex> vertices;
    for (const Shape& shape : shapes_) {
        // Starts afresh for each shape, since its triangles count from its own first corner.
        vertices.clear();
        for (const Point& each : shape.outline.corners) {
            vertices.push_back({static_cast<float>(each.x), static_cast<float>(each.y)});
        }
        painter.mesh(nullptr, vertices, shape.triangles, shape.color, shape.alpha);
    }
}
