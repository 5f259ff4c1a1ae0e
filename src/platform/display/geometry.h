#pragma once

#include <algorithm>
#include <cmath>
#include <vector>

/// A point, or a distance.
struct Point {
    double x = 0;
    double y = 0;

    Point operator+(const Point& other) const { return {x + other.x, y + other.y}; }
    Point operator-(const Point& other) const { return {x - other.x, y - other.y}; }
    Point operator*(double factor) const { return {x * factor, y * factor}; }
    bool operator==(const Point&) const = default;
    double length() const { return std::hypot(x, y); }
};

struct Rectangle {
    double x = 0;
    double y = 0;
    double width = 0;
    double height = 0;

    double right() const { return x + width; }
    double bottom() const { return y + height; }
    Point centre() const { return {x + width / 2, y + height / 2}; }
    bool empty() const { return !(width > 0 && height > 0); }
    bool contains(const Point& point) const {
        return point.x >= x && point.y >= y && point.x < right() && point.y < bottom();
    }
    bool operator==(const Rectangle&) const = default;

    /// The smallest rectangle around both; an empty one still counts with its corner.
    Rectangle united(const Rectangle& other) const;
    Rectangle intersection(const Rectangle& other) const;
    /// Grown by `margin` on every side.
    Rectangle grown(double margin) const {
        return {x - margin, y - margin, width + 2 * margin, height + 2 * margin};
    }
};

/// Moves, turns and stretches points of the plane: x' = a x + c y + tx, y' = b x + d y + ty.
struct Matrix {
    double a = 1;
    double b = 0;
    double c = 0;
    double d = 1;
    double tx = 0;
    double ty = 0;

    Point apply(const Point& point) const {
        return {a * point.x + c * point.y + tx, b * point.x + d * point.y + ty};
    }
    /// First this one, then `outer`.
    Matrix then(const Matrix& outer) const {
        return {outer.a * a + outer.c * b,
                outer.b * a + outer.d * b,
                outer.a * c + outer.c * d,
                outer.b * c + outer.d * d,
                outer.a * tx + outer.c * ty + outer.tx,
                outer.b * tx + outer.d * ty + outer.ty};
    }
    double determinant() const { return a * d - b * c; }
    /// Objects are hidden by scale 0: such a matrix has no inverse, and every point becomes (0, 0).
    Matrix inverted() const;
    /// The upright rectangle around a transformed one.
    Rectangle bounds(const Rectangle& rectangle) const;
    bool operator==(const Matrix&) const = default;
};

/// An area inside a closed line, which may cross itself: what it goes round twice lies outside.
struct Polygon {
    std::vector<Point> corners;

    bool contains(const Point& point) const;
    Rectangle bounds() const;
};

/// A plane seen in perspective: a point of the plane has its picture at (x / w, y / w). Points with
/// w <= 0 lie behind the eye.
struct Projection {
    Matrix flat;
    double wx = 0;  // w = wx x + wy y + w1
    double wy = 0;
    double w1 = 1;

    /// The plane z = `depth` of a space that was turned about its origin, `distance` before the
    /// eye.
    static Projection turned(double aboutX, double aboutY, double depth, double distance);

    double w(const Point& point) const { return wx * point.x + wy * point.y + w1; }
    Point apply(const Point& point) const { return flat.apply(point) * (1 / w(point)); }
    /// First this one, then `outer`.
    Projection then(const Projection& outer) const;
    /// Finds the point that `apply` takes to `picture`. False when the plane is seen from its edge.
    bool invert(const Point& picture, Point& point) const;
};
