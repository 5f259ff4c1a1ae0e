/*
 * Sorts children by depth on every frame, offers the rotation settings by name, and fits an
 * ellipse to an object.
 */
#include "screens/utils/display/sprites.h"

#include "utils/comparison/z_ordering.h"

namespace utils {
namespace {

// Pairs compare by their first part, then their second: (0, 300) comes before (1, 50), and of
// equal orders the smaller y is drawn first.
std::pair<int, double> depthOf(const DisplayObject& object) {
    const auto* ordered = dynamic_cast<const ZOrdering*>(&object);
    return {ordered ? ordered->ZOrder() : 0, object.y()};
}

}  // namespace

const PropertyTable* RotateSprite::properties() const {
    static const PropertyTable table =
        PropertyTable(Container::properties())
            .add<&RotateSprite::rotationTime, &RotateSprite::setRotationTime>("rotationTime")
            .add<&RotateSprite::clockwise, &RotateSprite::setClockwise>("clockwise");
    return &table;
}

void SpriteWithDeepSorting::init() {
    on(DisplayEvent::Type::EnterFrame, this, [this] {
        sortChildren(
            [](const DisplayObject& a, const DisplayObject& b) { return depthOf(a) < depthOf(b); });
    });
}

// Size and place are taken once, here, so the target must have both by now; later changes aren't
// followed.
void EllipticMask::init() {
    beginFill(0xFF00FF);
    drawEllipse(0, 0, target_->width(), target_->height());
    setPosition(target_->x(), target_->y());
    if (Container* parent = target_->parent()) parent->addChild(this);
}

}  // namespace utils
