#pragma once

#include <string>
#include <utility>

#include "platform/core/object.h"
#include "platform/display/easing.h"
#include "platform/display/geometry.h"

namespace utils {

/// Finds a point in a box of any size.
class IPointInRect : public virtual Object {
public:
    virtual Point get(double width, double height) const = 0;
};

/// A point at a share of the width and of the height: (0.5, 1) stands in the middle of the lower
/// edge.
class PointByRatio final : public IPointInRect {
public:
    static const Ref<PointByRatio> CENTER, TOP_CENTER, BOTTOM_CENTER;

    PointByRatio(double ratioX, double ratioY) : ratio_{ratioX, ratioY} {}
    void setRatioX(double ratio) { ratio_.x = ratio; }
    void setRatioY(double ratio) { ratio_.y = ratio; }

    Point get(double width, double height) const override {
        return {width * ratio_.x, height * ratio_.y};
    }
    std::string toString() const override;

private:
    Point ratio_;
};
inline const Ref<PointByRatio> PointByRatio::CENTER = make<PointByRatio>(0.5, 0.5);
inline const Ref<PointByRatio> PointByRatio::TOP_CENTER = make<PointByRatio>(0.5, 0.0);
inline const Ref<PointByRatio> PointByRatio::BOTTOM_CENTER = make<PointByRatio>(0.5, 1.0);

/// The way of a panel as it comes and goes, in widths and heights of the panel itself: from (-1, 0)
/// to (0, 0) it slides in from the left.
class PointInRectByRatioXY final : public virtual Object {
public:
    PointInRectByRatioXY(const Point& start, const Point& end, Easing easing)
        : start_(start), end_(end), easing_(std::move(easing)) {}

    /// 0 is the start, 1 the end.
    Point produce(double ratio, double width, double height) const {
        const Point place = start_ + (end_ - start_) * easing_(ratio);
        return {width * place.x, height * place.y};
    }

private:
    const Point start_;
    const Point end_;
    const Easing easing_;
};
using IPointInRectByRatio = PointInRectByRatioXY;

}  // namespace utils
