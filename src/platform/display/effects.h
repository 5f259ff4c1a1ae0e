#pragma once

#include <map>

#include "platform/display/display_object.h"

/// Draws another object's content under its own place, turn, size and alpha, also while the source
/// itself is hidden or scaled to nothing. It measures as the content does.
class DisplayObjectShadow : public DisplayObject {
public:
    explicit DisplayObjectShadow(Ref<DisplayObject> source) : source_(std::move(source)) {}

    DisplayObject* source() const { return source_.get(); }
    /// Takes the place, turn, size and alpha of the source: it then covers the source exactly, in
    /// the same parent.
    void coverSource();
    Rectangle ownBounds() const override { return source_->ownBounds(); }
    void render(Painter& painter) override;

private:
    Ref<DisplayObject> source_;
    bool drawing_ = false;
};

/// Shows its children as far as its mask is opaque, pixel by pixel.
class PixelMaskContainer : public Container {
public:
    bool hasPixelMask() const override { return true; }
};

/// Turns its children in depth: about the horizontal and the upright axis through its pivot, seen
/// in perspective. Touches hit what the player sees under the finger.
class DepthContainer final : public Container {
public:
    /// In radians.
    void setTurn(double aboutX, double aboutY);
    /// How far a child stands behind the plane; negative is nearer.
    void setChildDepth(DisplayObject* child, double z);

    void render(Painter& painter) override;

protected:
    Point pointInChild(const DisplayObject& child, const Point& point) const override;
    void childRemoved(DisplayObject& child) override { depths_.erase(&child); }

private:
    Projection planeOf(const DisplayObject& child) const;

    double turnX_ = 0;
    double turnY_ = 0;
    std::map<const DisplayObject*, double> depths_;
};
