#pragma once

#include "platform/display/display_object.h"

/// A rectangle that nobody draws.
class Box final : public DisplayObject {
public:
    explicit Box(double width = 10, double height = 10) : size_{0, 0, width, height} {}

    Rectangle ownBounds() const override { return size_; }
    void render(Painter&) override {}

private:
    Rectangle size_;
};

/// Adds a new box of that size to a container.
inline Box* addBox(Container& container, const std::string& name, double x = 0, double y = 0,
                   double width = 10, double height = 10) {
    const auto box = make<Box>(width, height);
    box->setName(name);
    box->setPosition(x, y);
    container.addChild(box);
    return box.get();
}
