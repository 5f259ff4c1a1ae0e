#pragma once

#include <array>

#include "platform/display/images.h"
#include "utils/package.h"

namespace utils {

/// A veil over the screen with a hole that can go anywhere: the tutorial's fog. The picture is cut
/// around its hole once; the five pieces are only moved and stretched.
class ImageWithHole final : public Container {
public:
    /// `hole` is where the picture has it.
    ImageWithHole(Ref<Texture> texture, const Rectangle& hole)
        : texture_(std::move(texture)), size_{texture_->width(), texture_->height()}, hole_(hole) {}
    void init() override;

    double width() const override { return size_.x; }
    double height() const override { return size_.y; }
    void setWidth(double width) override;
    void setHeight(double height) override;

    const Rectangle& hole() const { return hole_; }
    void setHole(const Rectangle& hole);

private:
    /// The hole, then what is above, below, left and right of it.
    std::array<Rectangle, 5> pieces() const;
    void arrange();

    const Ref<Texture> texture_;
    Point size_;
    Rectangle hole_;
};

}  // namespace utils
