#include "home/view/decor/decor_view.h"

#include "home/model/decor/decor_places.h"

namespace view::decor {

void DecorView::init() {
    // Lessons know it by this name.
    setName("#" + decor_->name());
    setPosition(decor_->x(), decor_->y());
    decor_->propertyChangedSignal().add(this, [this] {
        Container::setX(decor_->x());
        Container::setY(decor_->y());
    });
}

void DecorView::setX(double x) {
    Container::setX(x);
    if (x != decor_->x()) decor_->setX(x);
}

void DecorView::setY(double y) {
    Container::setY(y);
    if (y != decor_->y()) decor_->setY(y);
}

bool DecorView::canStartMove() {
    return decor_->movable() && !locked_->triggerValue();
}

std::optional<Polygon> DecorView::movableBorder() {
    return model::decor::movableBorder();
}

}  // namespace view::decor
