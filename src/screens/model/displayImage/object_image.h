#pragma once

#include <utility>

#include "screens/model/displayImage/image_container.h"

namespace model::displayImage {

/// A part of the display list where a picture is wanted: a layout with words, a row of icons.
class ObjectImageHandle final : public ImageHandle {
public:
    ObjectImageHandle(Container* place, Ref<DisplayObject> content)
        : ImageHandle(place), content_(std::move(content)) {}
    void init() override {
        ImageHandle::init();
        show(std::exchange(content_, nullptr));
    }

private:
    Ref<DisplayObject> content_;
};

}  // namespace model::displayImage
