/*
 * Turns images and free quadrilaterals into calls to the painter, in their own space. Plain images
 * stretch one picture, sliced ones put together up to nine parts, tiled ones repeat the picture,
 * and free ones pass two triangles. Setters only store values and ask for a redraw; the layout of
 * parts and tiles is worked out anew at every `render`.
 */
#include "platform/display/images.h"

#include <cmath>

#include "platform/display/painter.h"

// ---- Plain images.

Image::Image(Ref<Texture> texture) : texture_(std::move(texture)) {
    if (!texture_) return;
    ownWidth_ = texture_->width();
    ownHeight_ = texture_->height();
}

void Image::setTexture(Ref<Texture> texture) {
    // Setting the same texture costs no redraw, so `FrameClip::show` can be called freely.
    if (texture_ == texture) return;
    texture_ = std::move(texture);
    setRequiresRedraw();
}

void Image::readjustSize() {
    if (texture_) setOwnSize(texture_->width(), texture_->height());
}

void Image::setColor(uint32_t rgb) {
    if (color_ == rgb) return;
    color_ = rgb;
    setRequiresRedraw();
}

void Image::setOwnSize(double width, double height) {
    if (ownWidth_ == width && ownHeight_ == height) return;
    ownWidth_ = width;
    ownHeight_ = height;
    setRequiresRedraw();
    // Called last, when both sizes are in place, and only if one of them really changed.
    resized();
}

void Image::render(Painter& painter) {
    painter.picture(texture_.get(), ownBounds(), color_);
}

const PropertyTable* Image::properties() const {
    static const PropertyTable table =
        PropertyTable(DisplayObject::properties()).add<&Image::color, &Image::setColor>("color");
    return &table;
}

// Has no texture, so the painter draws the plain colour, and the size comes from the arguments
// alone.
Quad::Quad(double width, double height, uint32_t rgb) {
    setOwnSize(width, height);
    setColor(rgb);
}

// ---- Images that are laid out.

void FittedImage::setWidth(double width) {
    // An image hidden by scale 0 gets scale 1, as the division needs one. The scale is otherwise
    // kept: a width of 200 at scale 2 makes the own width 100. A mirrored image has a negative
    // scale, hence the absolute value.
    if (scaleX() == 0) setScaleX(1);
    setOwnSize(width / std::abs(scaleX()), ownHeight());
}

void FittedImage::setHeight(double height) {
    if (scaleY() == 0) setScaleY(1);
    setOwnSize(ownWidth(), height / std::abs(scaleY()));
}

SlicedImage::SlicedImage(Ref<Texture> texture, const Rectangle& middle)
    : FittedImage(std::move(texture)), middle_(middle) {}

void SlicedImage::render(Painter& painter) {
    if (!texture()) return;
    const double width = texture()->width(), height = texture()->height();
    const bool hasSides = middle_.x > 0 || middle_.right() < 1;
    const bool hasEnds = middle_.y > 0 || middle_.bottom() < 1;

    // The ends have their natural size, or grow with the direction that is stretched as a whole.
    double scale = !hasEnds ? ownHeight() / height : !hasSides ? ownWidth() / width : 1;
    // Take a texture of 100 by 50 whose middle spans 0.2 to 0.8 across and the full height. Drawn
    // 100 high, its scale is 2 and both sides together need 80. If the own width is only 40,
    // `shrink` becomes 0.5, each side gets 20, and nothing is left for the middle.
    const double sides = (1 - middle_.width) * width * scale;
    const double ends = (1 - middle_.height) * height * scale;
    // When there is no room for them, corners shrink without getting out of shape.
    double shrink = 1;
    if (hasSides && sides > ownWidth()) shrink = ownWidth() / sides;
    if (hasEnds && ends > ownHeight()) shrink = std::min(shrink, ownHeight() / ends);
    scale *= shrink;

    // The far ends are measured back from the far edge, so the middle takes up whatever remains.
    const double columns[] = {0, middle_.x * width * scale,
                              ownWidth() - (1 - middle_.right()) * width * scale, ownWidth()};
    const double rows[] = {0, middle_.y * height * scale,
                           ownHeight() - (1 - middle_.bottom()) * height * scale, ownHeight()};
    const double partsX[] = {0, middle_.x, middle_.right(), 1};
    const double partsY[] = {0, middle_.y, middle_.bottom(), 1};
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const Rectangle place{columns[column], rows[row], columns[column + 1] - columns[column],
                                  rows[row + 1] - rows[row]};
            const Rectangle part{partsX[column], partsY[row], partsX[column + 1] - partsX[column],
                                 partsY[row + 1] - partsY[row]};
            // Without ends or sides, the outer rows or columns have no size, so a three-slice
            // draws three parts, not nine.
            if (!place.empty() && !part.empty()) {
                painter.picture(texture().get(), place, color(), part);
            }
        }
    }
}

TiledImage::TiledImage(Ref<Texture> texture, double width, double height)
    : FittedImage(std::move(texture)) {
    setOwnSize(width, height);
}

void TiledImage::render(Painter& painter) {
    // A texture without a size would keep the loops below from ever moving on.
    if (!texture() || !(texture()->width() > 0 && texture()->height() > 0)) return;
    const double width = texture()->width(), height = texture()->height();
    const Rectangle own = ownBounds();
    for (double y = 0; y < own.height; y += height) {
        for (double x = 0; x < own.width; x += width) {
            // Tiles at the right and bottom are cut, and their part of the texture with them: at a
            // width of 100, the second tile of 64 shows 36, which is 0.5625 of the picture.
            const Rectangle place = Rectangle{x, y, width, height}.intersection(own);
            painter.picture(texture().get(), place, color(),
                            {(place.x - x) / width, (place.y - y) / height, place.width / width,
                             place.height / height});
        }
    }
}

// ---- Free shapes.

FreeQuad::FreeQuad(Ref<Texture> texture) : texture_(std::move(texture)) {
    // Starts as an upright rectangle of the texture's size; without a texture, all corners lie at
    // (0, 0) until they are set.
    const double width = texture_ ? texture_->width() : 0;
    const double height = texture_ ? texture_->height() : 0;
    for (int i = 0; i < 4; ++i) {
        places_[i] = {texturePlaces_[i].x * width, texturePlaces_[i].y * height};
    }
}

// `corner` indexes both arrays directly and must be 0 to 3.
void FreeQuad::setCorner(int corner, const Point& place, const Point& texturePlace) {
    places_[corner] = place;
    texturePlaces_[corner] = texturePlace;
    setRequiresRedraw();
}

// The corners stay where they are, whatever size the new texture has.
void FreeQuad::setTexture(Ref<Texture> texture) {
    texture_ = std::move(texture);
    setRequiresRedraw();
}

void FreeQuad::setColor(uint32_t rgb) {
    color_ = rgb;
    setRequiresRedraw();
}

void FreeQuad::render(Painter& painter) {
    Vertex vertices[4];
    for (int i = 0; i < 4; ++i) {
        vertices[i] = {static_cast<float>(places_[i].x), static_cast<float>(places_[i].y),
                       static_cast<float>(texturePlaces_[i].x),
                       static_cast<float>(texturePlaces_[i].y)};
    }
    // Both triangles share the diagonal from corner 1 to corner 2. Corners are numbered row by row
    // here, whereas `outline()` has to go round them.
    static constexpr uint16_t triangles[] = {0, 1, 2, 2, 1, 3};
    painter.mesh(texture_.get(), vertices, triangles, color_);
}
