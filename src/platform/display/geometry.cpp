/*
 * Calculates bounds, overlaps, hits and transformations for flat and perspective drawing. Bounds
 * of polygons and of transformed rectangles both come from the outermost corner points. A
 * projection is a matrix with an additional row for the divisor w, so chaining and inverting work
 * on all nine numbers and divide only at the end.
 */
#include "platform/display/geometry.h"

namespace {

Rectangle around(const Point* points, size_t count) {
    if (count == 0) return {};
    double left = points[0].x, right = left, top = points[0].y, bottom = top;
    for (size_t i = 1; i < count; ++i) {
        left = std::min(left, points[i].x);
        right = std::max(right, points[i].x);
        top = std::min(top, points[i].y);
        bottom = std::max(bottom, points[i].y);
    }
    return {left, top, right - left, bottom - top};
}

}  // namespace

Rectangle Rectangle::united(const Rectangle& other) const {
    const double left = std::min(x, other.x);
    const double top = std::min(y, other.y);
    return {left, top, std::max(right(), other.right()) - left,
            std::max(bottom(), other.bottom()) - top};
}

// Where the two don't meet, the size is cut off at 0 instead of going negative: 0 to 10 and 20 to
// 30 give a width of 0 at 20.
Rectangle Rectangle::intersection(const Rectangle& other) const {
    const double left = std::max(x, other.x);
    const double top = std::max(y, other.y);
    return {left, top, std::max(0.0, std::min(right(), other.right()) - left),
            std::max(0.0, std::min(bottom(), other.bottom()) - top)};
}

Matrix Matrix::inverted() const {
    const double det = determinant();
    if (det == 0 || !std::isfinite(det)) return {0, 0, 0, 0, 0, 0};
    return {d / det, -b / det, -c / det, a / det, (c * ty - d * tx) / det, (b * tx - a * ty) / det};
}

Rectangle Matrix::bounds(const Rectangle& r) const {
    const Point corners[] = {apply({r.x, r.y}), apply({r.right(), r.y}), apply({r.x, r.bottom()}),
                             apply({r.right(), r.bottom()})};
    return around(corners, 4);
}

// Counts the edges that a line from the point to the right crosses; an odd number means inside. In
// a square from 0 to 10, the point (5, 5) crosses only the right edge.
bool Polygon::contains(const Point& point) const {
    bool inside = false;
    for (size_t i = 0, last = corners.size() - 1; i < corners.size(); last = i++) {
        const Point& a = corners[i];
        const Point& b = corners[last];
        // An edge counts when exactly one of its ends lies below the point. This leaves out level
        // edges, which would divide by zero, and counts a corner that the line passes through just
        // once.
        if ((a.y > point.y) != (b.y > point.y) &&
            point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x) {
            inside = !inside;
        }
    }
    return inside;
}

Rectangle Polygon::bounds() const {
    return around(corners.data(), corners.size());
}

Projection Projection::turned(double aboutX, double aboutY, double depth, double distance) {
    const double sinX = std::sin(aboutX), cosX = std::cos(aboutX);
    const double sinY = std::sin(aboutY), cosY = std::cos(aboutY);
    // About the horizontal axis first, then about the upright one; z points away from the eye.
    Projection made;
    // Without any turn, a depth of 100 at a distance of 400 leaves `flat` as the identity and
    // makes w 1.25, so x = 50 appears at 40. `distance` must not be 0.
    made.flat = {cosY, 0, sinX * sinY, cosX, depth * cosX * sinY, -depth * sinX};
    made.wx = -sinY / distance;
    made.wy = sinX * cosY / distance;
    made.w1 = 1 + depth * cosX * cosY / distance;
    return made;
}

// Multiplies two 3 by 3 matrices. The outer shift is multiplied by this one's w, because the
// division by w comes only after both steps.
Projection Projection::then(const Projection& outer) const {
    const Matrix& m = flat;
    const Matrix& o = outer.flat;
    Projection made;
    made.flat = {o.a * m.a + o.c * m.b + o.tx * wx,   o.b * m.a + o.d * m.b + o.ty * wx,
                 o.a * m.c + o.c * m.d + o.tx * wy,   o.b * m.c + o.d * m.d + o.ty * wy,
                 o.a * m.tx + o.c * m.ty + o.tx * w1, o.b * m.tx + o.d * m.ty + o.ty * w1};
    made.wx = outer.wx * m.a + outer.wy * m.b + outer.w1 * wx;
    made.wy = outer.wx * m.c + outer.wy * m.d + outer.w1 * wy;
    made.w1 = outer.wx * m.tx + outer.wy * m.ty + outer.w1 * w1;
    return made;
}

bool Projection::invert(const Point& picture, Point& point) const {
    // flat(point) = picture * w(point) is linear in the point.
    const Matrix lines{flat.a - picture.x * wx, flat.b - picture.y * wx,  flat.c - picture.x * wy,
                       flat.d - picture.y * wy, flat.tx - picture.x * w1, flat.ty - picture.y * w1};
    // A determinant this close to 0 means that the plane has shrunk to a line in the picture, and
    // no single point can be found.
    if (std::abs(lines.determinant()) < 1e-9) return false;
    // The inverse applied to the origin solves the equations for a result of zero. `point` is
    // overwritten even if the next line rejects it for lying behind the eye.
    point = lines.inverted().apply({0, 0});
    return w(point) > 0;
}
