#include "screens/view/windows/window_layout.h"

#include "screens/utils/geom/rectangle_effects.h"
#include "utils/errors.h"

namespace view {

void WindowLayout::init() {
    const auto ground = cast<IWindowWithColoredBackground>(window_);
    if (ground) fullDim_ = ground->coloredBackgroundAlpha();
    if (!ground || ground->enabledColoredBackgroundAlpha()) {
        setBackgroundSkin(make<Quad>(8, 8, 0x000000));
        backgroundSkin()->setAlpha(0);
    }
    takesTouches_ = window_->windowRoot()->touchable();
    dim_->setActive(true);
    content_->setIncludeInLayout(false);
    content_->addChild(window_->windowRoot());
    addChild(content_);
}

void WindowLayout::setWindowPos(const Rectangle& place) {
    if (!window_) return;
    content_->setPosition(place.x, place.y);
    content_->setScaleX(place.width / explicitWidth());
    content_->setScaleY(place.height / explicitHeight());
    DisplayObject& root = *window_->windowRoot();
    root.setPosition(0, 0);
    root.setWidth(explicitWidth());
    root.setHeight(explicitHeight());
}

void WindowLayout::hide() {
    dim_->setActive(false);
    content_->setTouchable(false);
}

bool WindowLayout::advanceTime(double seconds) {
    if (!dim_->advanceTime(seconds)) return false;
    if (backgroundSkin()) backgroundSkin()->setAlpha(dim_->position() * fullDim_);
    return true;
}

DisplayObject* WindowLayout::hitTest(const Point& point) {
    if (!window_) return nullptr;
    if (DisplayObject* hit = new_ ? nullptr : Container::hitTest(point)) return hit;
    return takesTouches_ ? DisplayObject::hitTest(point) : nullptr;
}

bool WindowLayout::covers(const Point& point) const {
    return ownBounds().contains(point);
}

void WindowLayout::dispose() {
    if (!std::exchange(window_, nullptr)) return;
    std::exchange(onDispose_, nullptr)();
    LayoutGroup::dispose();
}

Rectangle DropWindowEffect::apply(double width, double height, double ratio, bool showing) const {
    const double scale = startScale_ + easing_(ratio) * (endScale_ - startScale_);
    return ScaleRectangle::INSTANCE->apply(width, height, scale, showing);
}

void WindowPresentation::init() {
    value_->setActive(true);
    clock_->addActive(this);
}

void WindowPresentation::hide(std::function<void()> onHidden) {
    if (!value_->active()) throw AlreadyCalled();
    value_->setActive(false);
    onHidden_ = std::move(onHidden);
}

void WindowPresentation::updateResolution(const Resolution& resolution) {
    layout_->setWidth(resolution.width);
    layout_->setHeight(resolution.height);
    applyEffect();
}

void WindowPresentation::applyEffect() {
    layout_->setWindowPos(effect_->apply(layout_->explicitWidth(), layout_->explicitHeight(),
                                         value_->position(), value_->active()));
}

bool WindowPresentation::advanceTime(double seconds) {
    const bool moved = value_->advanceTime(seconds);
    if (moved) applyEffect();
    if (onHidden_ && value_->state() == SmoothValueState::NOT_ACTIVE) {
        clock_->removeActive(this);
        std::exchange(onHidden_, nullptr)();
    }
    return moved;
}

}  // namespace view
