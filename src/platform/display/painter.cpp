/*
 * Walks down the display list, combining each object's place, alpha and blend mode with those
 * around it, and restores the outer state afterwards.
 */
#include "platform/display/painter.h"

void Painter::draw(DisplayObject& object) {
    if (!object.shown() || object.alpha() <= 0) return;
    const State outer = state_;
    state_.matrix = object.transform().then(outer.matrix);
    if (object.alpha() < 1) state_.alpha *= object.alpha();
    if (object.blendMode() != BlendMode::Auto) state_.blendMode = object.blendMode();
    drawContent(object);
    state_ = outer;
}

void Painter::drawContent(DisplayObject& object) {
    DisplayObject* mask = object.mask();
    if (!mask) {
        object.render(*this);
        return;
    }
    // A mask without a parent is placed in the object's own space.
    const Matrix place = mask->parent() ? mask->transformTo(&object) : mask->transform();
    if (object.hasPixelMask()) {
        pushPixelMask(*mask, place);
        object.render(*this);
        popPixelMask();
    } else {
        pushMask(*mask, place);
        object.render(*this);
        popMask();
    }
}

void Painter::drawInDepth(DisplayObject& object, const Projection& plane) {
    const State outer = state_;
    Projection toStage = plane.then({outer.matrix});
    if (outer.plane) toStage = toStage.then(*outer.plane);
    // `toStage` already contains the outer matrix, so that starts afresh. The state points to a
    // local variable, which is why it must be restored before returning.
    state_.matrix = {};
    state_.plane = &toStage;
    draw(object);
    state_ = outer;
}
