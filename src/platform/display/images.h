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

    Rectangle ownBounds() const override;
    void render(Painter& painter) override;
    const PropertyTable* properties() const override;

protected:
    /// The size in the own space.
    double ownWidth() const { return ownWidth_; }
    double ownHeight() const { return ownHeight_; }
    virtual void setOwnSize(double width, double height);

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

/// An image that is stretched without spoiling its ends or corners: setting its width or height
/// lays it out anew. Below the size of its ends these shrink, never below nothing.
class SlicedImage final : public Image {
public:
    /// What stretches, as shares of the texture. A horizontal three-slice has the full height, and
    /// its ends keep their proportions when the height changes.
    SlicedImage(Ref<Texture> texture, const Rectangle& middle);

    void setWidth(double width) override;
    void setHeight(double height) override;
    void render(Painter& painter) override;

private:
    Rectangle middle_;
};

/// Repeats its texture over its size.
class TiledImage final : public Image {
public:
    TiledImage(Ref<Texture> texture, double width, double height);

    void setWidth(double width) override;
    void setHeight(double height) override;
    void setTileOffset(double x, double y);
    void render(Painter& painter) override;

private:
    Point offset_;
};

/// A textured quadrilateral whose corners are free, on the screen and on the texture. Texture
/// places beyond 1 repeat the picture.
class FreeQuad final : public DisplayObject {
public:
    explicit FreeQuad(Ref<Texture> texture);

    /// 0 left-top, 1 right-top, 2 left-bottom, 3 right-bottom.
    void setCorner(int corner, const Point& place, const Point& texturePlace);
    void setTexture(Ref<Texture> texture);
    void setColor(uint32_t rgb);

    Rectangle ownBounds() const override;
    void render(Painter& painter) override;

private:
    Ref<Texture> texture_;
    Point places_[4];
    Point texturePlaces_[4];
    uint32_t color_ = 0xFFFFFF;
};

/// Filled shapes, mostly used as masks.
class Canvas : public DisplayObject {
public:
    void clear();
    void beginFill(uint32_t rgb = 0xFFFFFF, double alpha = 1);
    void endFill() {}
    void drawPolygon(const std::vector<Point>& corners);
    void drawRectangle(double x, double y, double width, double height);
    void drawEllipse(double x, double y, double width, double height);
    void drawCircle(double x, double y, double radius);

    Rectangle ownBounds() const override;
    DisplayObject* hitTest(const Point& point) override;
    void render(Painter& painter) override;

private:
    struct Shape {
        std::vector<Point> corners;
        std::vector<uint16_t> triangles;
        uint32_t color;
        double alpha;
    };
    std::vector<Shape> shapes_;
    uint32_t fill_ = 0xFFFFFF;
    double fillAlpha_ = 1;
};

/// Shows its children only where another object is opaque, pixel by pixel.
class PixelMaskContainer final : public Container {
public:
    void setPixelMask(Ref<DisplayObject> mask);
    void render(Painter& painter) override;

private:
    Ref<DisplayObject> pixelMask_;
};

/// Draws another object's content under its own place, turn, size and alpha, also while the source
/// itself is hidden or scaled to nothing. It measures as the content does.
class DisplayObjectShadow : public DisplayObject {
public:
    explicit DisplayObjectShadow(Ref<DisplayObject> source);

    DisplayObject* source() const { return source_.get(); }
    Rectangle ownBounds() const override;
    void render(Painter& painter) override;

private:
    Ref<DisplayObject> source_;
};

/// Turns its children in depth: about its horizontal, vertical and own axis, seen in perspective.
/// Touches still hit what they see.
class DepthContainer final : public Container {
public:
    void setTurn(double aboutX, double aboutY);
    double turnX() const { return turnX_; }
    double turnY() const { return turnY_; }
    /// How far a child stands from the plane; negative is nearer.
    void setChildDepth(DisplayObject* child, double z);

    DisplayObject* hitTest(const Point& point) override;
    void render(Painter& painter) override;

private:
    double turnX_ = 0;
    double turnY_ = 0;
    std::vector<std::pair<Weak<DisplayObject>, double>> depths_;
};
