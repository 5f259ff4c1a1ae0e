/*
 * Draws a clover that turns on its cell above a swirl that covers the area around it. On a live
 * board the swirl hangs in the container under the items, not in this view, so position, alpha and
 * visibility are passed on to it by hand. Without an animation factory both are still pictures
 * inside the view.
 */
#include "view/games/components/barriers/clover_view.h"

#include <numbers>

#include "view/games/animations/animation_factory.h"
#include "view/games/field/game_field_view.h"

namespace view::games {

void CloverView::createImage(bool centred) {
    // Level 1 covers 2 * 1 + 1 = 3 cells each way, level 2 covers 5.
    const int cells = 2 * currentLevel() + 1;
    swirl_ = resources().getImage("game_m3anim_clover_swirl");
    swirl_->setTouchable(false);
    swirl_->setWidth(cells * resources().cellWidth());
    swirl_->setHeight(cells * resources().cellHeight());
    // Mirroring follows the sizing, since setting the width settles the scale that is negated
    // here.
    if (!clockwise()) swirl_->setScaleX(-swirl_->scaleX());
    if (!animationFactory()) {
        addChild(swirl_);
        return TouchableGameComponentView::createImage(centred);
    }
    setImage(resources().getComponentImage(format("clover%s", currentLevel())));
    cloverTurner_ = spin(image());
    addChild(cloverTurner_);
    swirlTurner_ = spin(swirl_);
    animationFactory()->board().underItemsContainer().addChild(swirlTurner_);
    onSwirlComplete();
}

Ref<RotateSprite> CloverView::spin(const Ref<BoardImage>& picture) {
    Ref<RotateSprite> turner = make<RotateSprite>();
    turner->setClockwise(clockwise());
    // A random share of a quarter turn, so that clovers don't all stand alike: a draw of 0.5 gives
    // 45 degrees.
    turner->setRotation(animationFactory()->random().next() * std::numbers::pi / 2);
    turner->setPosition(cellCentre());
    putInto(*turner, picture);
    clock().add(turner);
    return turner;
}

void CloverView::setTurnTimes(double clover, double swirl) {
    cloverTurner_->setRotationTime(clover);
    swirlTurner_->setRotationTime(swirl);
}

void CloverView::setX(double x) {
    TouchableGameComponentView::setX(x);
    // Adds the same offset to the cell's centre that spin() used. The turner is null before
    // createImage() has made it, and without an animation factory, where the swirl is a child and
    // moves along.
    if (swirlTurner_) swirlTurner_->setX(x + cellCentre().x);
}

void CloverView::setY(double y) {
    TouchableGameComponentView::setY(y);
    if (swirlTurner_) swirlTurner_->setY(y + cellCentre().y);
}

void CloverView::setAlpha(double alpha) {
    TouchableGameComponentView::setAlpha(alpha);
    if (swirlTurner_) swirlTurner_->setAlpha(alpha);
}

void CloverView::setVisible(bool visible) {
    TouchableGameComponentView::setVisible(visible);
    if (swirlTurner_) swirlTurner_->setVisible(visible);
}

void CloverView::release() {
    if (swirlTurner_) {
        clock().remove(cloverTurner_.get());
        clock().remove(swirlTurner_.get());
        swirlTurner_->removeFromParent();
    }
    giveBack(swirl_);
    TouchableGameComponentView::release();
}

}  // namespace view::games
