/*
 * Lays pieces of one picture out around a hole. The same division serves twice: over the texture,
 * to cut it, and after each change over the new size, to place and stretch what was cut. The
 * setters need the children that init adds.
 */
#include "screens/utils/display/image_with_hole.h"

namespace utils {

void ImageWithHole::init() {
    for (const Rectangle& piece : pieces()) addChild(make<Image>(Texture::part(texture_, piece)));
    arrange();
}

void ImageWithHole::setWidth(double width) {
    size_.x = width;
    arrange();
}

void ImageWithHole::setHeight(double height) {
    size_.y = height;
    arrange();
}

void ImageWithHole::setHole(const Rectangle& hole) {
    hole_ = hole;
    arrange();
}

// With a size of 100 by 80 and a hole of 40 by 10 at (30, 20), the piece below is 100 by 50 at y
// 30.
std::array<Rectangle, 5> ImageWithHole::pieces() const {
    return {{hole_,
             {0, 0, size_.x, hole_.y},
             {0, hole_.bottom(), size_.x, size_.y - hole_.bottom()},
             {0, hole_.y, hole_.x, hole_.height},
             {hole_.right(), hole_.y, size_.x - hole_.right(), hole_.height}}};
}

void ImageWithHole::arrange() {
    // Child and piece match by order alone.
    int index = 0;
    for (const Rectangle& piece : pieces()) {
        DisplayObject& image = *childAt(index++);
        image.setPosition(piece.x, piece.y);
        // A hole that reaches over the edge leaves nothing of the piece there.
        image.setWidth(std::max(piece.width, 0.0));
        image.setHeight(std::max(piece.height, 0.0));
    }
}

}  // namespace utils
