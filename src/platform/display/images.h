#pragma once

#include <vector>

#include "platform/display/display_object.h"
#include "platform/display/texture.h"

/// A picture. Its natural size is that of its texture's frame.
class Image : public DisplayObject {
public:
    explicit Image(Ref<Texture> texture = nullptr);

    const Ref<Texture>& texture() const { return texture_; }
    /// Keeps the size that the image had; `readjustSize()` takes the new texture's.
    virtual void setTexture(Ref<Texture> texture);
    void readjustSize();

    /// Multiplies the picture's colours, 0xRRGGBB.
    uint32_t color() const { return color_; }
    virtual void setColor(uint32_t rgb);

    Rectangle ownBounds() const override { return {0, 0, ownWidth_, ownHeight_}; }
    void render(Painter& painter) override;
    const PropertyTable* properties() const override;

protected:
    /// The size in the own space.
    double ownWidth() const { return ownWidth_; }
    double ownHeight() const { return ownHeight_; }
    void setOwnSize(double width, double height);

private:
    Ref<Texture> texture_;
    double ownWidth_ = 0;
    double ownHeight_ = 0;
    uint32_t color_ = 0xFFFFFF;
};

/// A rectangle of one colour. With alpha 0 it still has a size and takes touches.
class Quad final : public Image {
public:
    Quad(double width, double height, uint32_t rgb = 0xFFFFFF);
};

/// A picture that is laid out anew where a plain image would be stretched: when its width or height
/// is set.
class FittedImage : public Image {
public:
    using Image::Image;

    void setWidth(double width) override;
    void setHeight(double height) override;
};

/// An image whose ends or corners stay as they are while its middle stretches. Below the size of
/// the ends these shrink.
class SlicedImage final : public FittedImage {
public:
    /// What stretches, as shares of the texture. Where the middle reaches from edge to edge there
    /// are no ends: such a three-slice is stretched as a whole in that direction, and its ends keep
    /// their proportions.
    SlicedImage(Ref<Texture> texture, const Rectangle& middle);

    void render(Painter& painter) override;

private:
    Rectangle middle_;
};

/// Repeats its texture over its size.
class TiledImage final : public FittedImage {
public:
    TiledImage(Ref<Texture> texture, double width, double height);

    void render(Painter& painter) override;
};

/// A textured quadrilateral whose corners are free, on the screen and on the texture. Texture
/// places beyond 0 to 1 repeat the picture.
class FreeQuad final : public DisplayObject {
public:
    explicit FreeQuad(Ref<Texture> texture);

    /// 0 left-top, 1 right-top, 2 left-bottom, 3 right-bottom.
    void setCorner(int corner, const Point& place, const Point& texturePlace);
    void setTexture(Ref<Texture> texture);
    void setColor(uint32_t rgb);

    Rectangle ownBounds() const override { return outline().bounds(); }
    bool covers(const Point& point) const override { return outline().contains(point); }
    void render(Painter& painter) override;

private:
    Polygon outline() const { return {{places_[0], places_[1], places_[3], places_[2]}}; }

    Ref<Texture> texture_;
    Point places_[4];
    Point texturePlaces_[4] = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
    uint32_t color_ = 0xFFFFFF;
};

/// Filled shapes, mostly used as masks.
class Canvas : public DisplayObject {
public:
    void clear();
    /// For all shapes drawn from now on.
    void beginFill(uint32_t rgb = 0xFFFFFF, double alpha = 1);
    void endFill() {}
    void drawPolygon(const std::vector<Point>& corners);
    void drawRectangle(double x, double y, double width, double height);
    void drawEllipse(double x, double y, double width, double height);
    void drawCircle(double x, double y, double radius);

    Rectangle ownBounds() const override;
    bool covers(const Point& point) const override;
    void render(Painter& painter) override;

private:
    struct Shape {
        Polygon outline;
        std::vector<uint16_t> triangles;
        uint32_t color;
        double alpha;
    };
    std::vector<Shape> shapes_;
    uint32_t fill_ = 0xFFFFFF;
    double fillAlpha_ = 1;
};
