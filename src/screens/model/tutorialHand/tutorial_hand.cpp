/*
 * Moves a picture of a hand along a curve, over and over, until its handle is released.
 * TutorialHand::display makes the handle, the caller gives it a path and times, and the clock
 * drives it through advanceTime.
 */
#include "screens/model/tutorialHand/tutorial_hand.h"

#include <algorithm>

#include "screens/model/display/screen_assets_group.h"

namespace model::tutorialHand {
namespace {

/// The fingertip in the picture.
constexpr Point FINGERTIP = {25, 17};
/// The part of a pass in which the hand travels; in the rest it fades away.
constexpr double TRAVEL_SHARE = 0.85;
constexpr double GROWTH = 0.35;

}  // namespace

HandHandle::HandHandle(const Ref<Texture>& texture, Container& container, Ref<Clock> clock)
    : picture_(make<Image>(texture)), container_(&container), clock_(std::move(clock)) {}

void HandHandle::init() {
    // Puts the fingertip, not the corner of the picture, on the points of the curve.
    picture_->setPivot(FINGERTIP.x, FINGERTIP.y);
    // Touches have to reach what the hand points at.
    picture_->setTouchable(false);
    picture_->setVisible(false);
    container_->addChild(picture_);
    clock_->addActive(this);
}

HandHandle* HandHandle::curve(Ref<const ICurve> path) {
    path_ = std::move(path);
    return this;
}

// This is how long one pass takes, not a wait before it; timeout sets the rest between passes.
HandHandle* HandHandle::delay(double seconds) {
    passTime_ = seconds;
    return this;
}

HandHandle* HandHandle::timeout(double seconds) {
    pauseTime_ = seconds;
    return this;
}

// In the coordinates of the container, in which the curve is followed, too.
Rectangle HandHandle::getBoundsOf(const DisplayObject& object) const {
    return object.bounds(container_.get());
}

bool HandHandle::advanceTime(double seconds) {
    // Taken before the subtraction, so the step that uses up the pause still rests.
    const bool resting = pauseLeft_ > 0;
    if (resting) pauseLeft_ -= seconds;
    if (!enabled_) progress_ = 0;
    const bool moves = !resting && enabled_ && path_ && passTime_ > 0;
    picture_->setVisible(moves);
    if (!moves) return false;

    progress_ = std::min(progress_ + seconds / passTime_, 1.0);
    // Stays 0 while the hand travels, then grows to 1. With a pass of 2 seconds it travels for
    // 1.7; at progress 0.925 this is 0.5, so alpha is 0.5 and scale 1.175.
    const double gone = std::max(progress_ - TRAVEL_SHARE, 0.0) / (1 - TRAVEL_SHARE);
    picture_->setPosition(path_->pointByRatio(std::min(progress_ / TRAVEL_SHARE, 1.0)));
    picture_->setAlpha(1 - gone);
    picture_->setScale(1 + GROWTH * gone);
    if (progress_ >= 1) {
        pauseLeft_ = pauseTime_;
        progress_ = 0;
    }
    return true;
}

void HandHandle::release() {
    destroy();
}

void HandHandle::onDestroy() {
    clock_->removeActive(this);
    picture_->removeFromParent(true);
}

Ref<IHandHandle> TutorialHand::display(Container* container) {
    const auto texture =
        injector_.get<display::IScreenAssetsGroup>()->getTexture("system_tutorial_hand");
    return make<HandHandle>(texture, container ? *container : view_->effectsContainer(),
                            injector_.get<Clock>());
}

}  // namespace model::tutorialHand
