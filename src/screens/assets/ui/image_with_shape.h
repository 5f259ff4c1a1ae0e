#pragma once

#include <optional>
#include <string>
#include <utility>

#include "platform/display/images.h"
#include "services/assets/shapes/shapes_list.h"

namespace assets {

/// Every picture of a layout. Some take touches only where their shape is.
class ImageWithShape : public Image {
public:
    explicit ImageWithShape(Ref<Texture> texture = nullptr, std::string textureName = {})
        : Image(std::move(texture)), textureName_(std::move(textureName)) {}

    /// The picture that it shows; its own name is another matter.
    const std::string& textureName() const { return textureName_; }
    void setTextureName(const std::string& name) { textureName_ = name; }

    const std::optional<HitArea>& hitArea() const { return hitArea_; }
    /// Takes the shape of its picture, if that has one.
    void takeShape(const ShapesList& shapes) {
        const Ref<Shape> shape = shapes.getShape(textureName_);
        if (shape && texture()) hitArea_ = HitArea{shape, texture()->width(), texture()->height()};
    }

    bool covers(const Point& point) const override {
        return Image::covers(point) && (!hitArea_ || hitArea_->contains(point));
    }

private:
    std::string textureName_;
    std::optional<HitArea> hitArea_;
};

}  // namespace assets
