/*
 * Draws one object's content a second time elsewhere, and draws children as planes turned in
 * perspective. `DepthContainer` keeps two angles for all its children and a depth for single ones;
 * `planeOf` makes a projection of them, which `render` uses forwards and `pointInChild` backwards,
 * so that drawing and touch agree.
 */
#include "platform/display/effects.h"

#include <limits>

#include "platform/display/painter.h"

namespace {

/// How far the eye stands before the plane, in design units: at such a distance from a design
/// screen things look natural.
constexpr double eyeDistance = 2000;

}  // namespace

void DisplayObjectShadow::coverSource() {
    setPivot(source_->pivotX(), source_->pivotY());
    setPosition(source_->x(), source_->y());
    setScaleX(source_->scaleX());
    setScaleY(source_->scaleY());
    setRotation(source_->rotation());
    setAlpha(source_->alpha());
}

void DisplayObjectShadow::render(Painter& painter) {
    if (drawing_) return;  // the source holds its own shadow
    drawing_ = true;
    painter.drawContent(*source_);
    drawing_ = false;
}

void DepthContainer::setTurn(double aboutX, double aboutY) {
    turnX_ = aboutX;
    turnY_ = aboutY;
    setRequiresRedraw();
}

void DepthContainer::setChildDepth(DisplayObject* child, double z) {
    depths_[child] = z;
    setRequiresRedraw();
}

Projection DepthContainer::planeOf(const DisplayObject& child) const {
    // A child that was given no depth lies in the plane itself, at 0.
    const auto found = depths_.find(&child);
    const double depth = found == depths_.end() ? 0 : found->second;
    // The pivot is moved to the origin for the turn and back afterwards, so it stays in place at
    // depth 0.
    const Projection fromPivot{{1, 0, 0, 1, -pivotX(), -pivotY()}};
    const Projection toPivot{{1, 0, 0, 1, pivotX(), pivotY()}};
    return fromPivot.then(Projection::turned(turnX_, turnY_, depth, eyeDistance)).then(toPivot);
}

void DepthContainer::render(Painter& painter) {
    for (const Ref<DisplayObject>& each : children()) painter.drawInDepth(*each, planeOf(*each));
}

Point DepthContainer::pointInChild(const DisplayObject& child, const Point& point) const {
    Point onPlane;
    // A projection that can't be inverted, as of a plane seen edge-on, has no point to give;
    // infinity lies outside a child of finite size.
    if (!planeOf(child).invert(point, onPlane)) {
        const double nowhere = std::numeric_limits<double>::infinity();
        return {nowhere, nowhere};
    }
    return Container::pointInChild(child, onPlane);
}
