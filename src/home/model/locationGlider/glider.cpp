/*
 * Moves one butterfly. On each tick it either stays with the thing it sits on or steers towards
 * its point, then lets its state act, and last places the picture. The state chooses targets and
 * hears of landings, losses and touches; the world makes other butterflies leave a spot that has
 * been taken.
 */
#include "home/model/locationGlider/glider.h"

#include <algorithm>
#include <cmath>

#include "home/model/locationGlider/glider_states.h"
#include "platform/display/easing.h"

namespace model::locationGlider {
namespace {

/// Farther than this from its target a butterfly makes straight for it; nearer, it slows down.
constexpr double FAR = 400;
constexpr double LANDING_RADIUS = 10;
constexpr double TOUCH_RADIUS = 300;
constexpr double PUSH = 9000;

}  // namespace

bool IGliderWorld::isOnPet(const Point& drawn) {
    constexpr double ground = 460, width = 200, height = 420;
    return std::abs(drawn.x) < width && drawn.y < ground && drawn.y > ground - height;
}

Glider::Glider(IGliderWorld* world, Ref<displayAnimation::IDisplayAnimation> figure,
               Ref<Clock> clock)
    : world_(world),
      figure_(std::move(figure)),
      clock_(std::move(clock)),
      body_(between(300, 400)) {}

void Glider::init() {
    setTouchable(false);
    addChild(Ref(figure_->displayObject()));
    const std::vector<std::string> skins = figure_->skinsList();
    if (!skins.empty()) {
        figure_->setSkin(
            skins[static_cast<size_t>(Random::shared().below(static_cast<int>(skins.size())))]);
    }
    clock_->add(this);
    // The state has to be there before the first animation, because playNext() takes a missing
    // state to mean that the butterfly has gone.
    setState(make<InitialState>());
    playNext();
}

void Glider::dispose() {
    if (disposed()) return;
    clock_->remove(this);
    state_ = nullptr;
    target_ = nullptr;
    figure_->release();
    Container::dispose();
}

// Each animation starts the next when it completes. Landing and taking off change sitting_ first
// and then complete the current one, so the next already fits.
void Glider::playNext() {
    if (!state_) return;  // it has gone
    figure_->playAnimation(sitting_ ? "sitting" : "fly", false)->onComplete(this, [this] {
        playNext();
    });
}

void Glider::setState(Ref<IGliderState> state) {
    state_ = std::move(state);
    const Ref<IGliderState> begun = state_;  // it may give way to another at once
    begun->begin(*this);
}

void Glider::setGliderTarget(Ref<IGliderTarget> target) {
    detachGliderFromTarget();
    target_ = std::move(target);
}

void Glider::flyTo(const AirVector& point) {
    // With a target left in place, steer() would overwrite the point on the next tick.
    setGliderTarget(nullptr);
    point_ = point;
}

void Glider::moveGliderTo(const AirVector& place) {
    body_.moveTo(place);
    flyTo(place);
}

void Glider::detachGliderFromTarget() {
    if (std::exchange(sitting_, false)) figure_->completeCurrentState();
}

void Glider::landedToTarget(const IGliderTarget& target) {
    if (sitting_ && target_ == &target) lostTarget();
}

void Glider::screenTouch(const Point& point) {
    const Point way = drawnAt() - point;
    const double distance = std::max(1.0, way.length());
    if (distance > TOUCH_RADIUS) return;
    // A touch drives the glider straight up or down, away from the finger.
    const double power = way.y * PUSH / distance;
    body_.clearPushes();
    body_.applyPush({0, power, -power}, between(0.2, 0.4));
    state_->applyPush(*this);
}

void Glider::advanceTime(double seconds) {
    // The state may remove the butterfly during its turn. This keeps the object alive until the
    // check for disposal below.
    const Ref self(this);
    if (sitting_) {
        sit();
    } else {
        steer(seconds);
    }
    state_->advanceTime(*this, seconds);
    if (disposed()) return;
    face();
    // On its way to something in the foreground it passes behind the pet.
    const bool behind = !sitting_ && IGliderWorld::isOnPet(drawnAt());
    constexpr double farEnough = IGliderWorld::TOP + IGliderWorld::HEIGHT;
    // Changes the depth but not where it is seen. At x 0, y 500 and height 200 it is drawn at 300,
    // over the pet; the line becomes 360 and the figure moves to -60, which is 300 again.
    const double line = behind ? std::min(place().y, farEnough) : place().y;
    setPosition(place().x, line);
    figure_->displayObject()->setY(drawnAt().y - line);
}

void Glider::sit() {
    if (!target_->isGliderTargetAvaliable()) return lostTarget();
    // A little before what it sits on, so that it is seen.
    body_.moveTo(
        {target_->gliderTargetX(), target_->gliderTargetY() + 1, target_->gliderTargetH()});
}

void Glider::steer(double seconds) {
    if (target_ && !target_->isGliderTargetAvaliable()) lostTarget();
    // Tested anew, since the state may have chosen another target when it heard of the loss. If it
    // hasn't, the butterfly keeps to the last point.
    if (target_) {
        point_ = {target_->gliderTargetX(), target_->gliderTargetY(), target_->gliderTargetH()};
    }
    const AirVector way = point_ - place();
    const double distance = way.length();
    if (distance > FAR) {
        body_.applyPower(way);
    } else if (distance < LANDING_RADIUS && target_ && target_->isGliderTargetPlaceble()) {
        land();
    } else {
        // Near the point the wanted speed equals the way that is left, so it slows as it comes
        // closer. The lower bound of 0.01 keeps the factor at 100 or less and avoids a division by
        // zero.
        const double slower = std::max(0.01, easing::easeOutBack(distance / FAR));
        body_.applyPower((way - body_.speed()) * (1 / slower));
    }
    body_.advanceTime(seconds);
}

void Glider::land() {
    // Comes before sitting_ is set: the world tells this butterfly too, and it would otherwise
    // drive itself off.
    world_->landedToTarget(*target_);
    sitting_ = true;
    figure_->completeCurrentState();
    state_->gliderPlacedToTarget(*this);
}

void Glider::lostTarget() {
    // Cleared before the state hears of it, or a target chosen in its answer would be wiped out.
    setGliderTarget(nullptr);
    state_->gliderLostTarget(*this);
}

/// It looks where it flies; while it hovers it doesn't turn to and fro.
void Glider::face() {
    constexpr double clear = 40;
    const double speed = body_.speed().x;
    if (std::abs(speed) > clear) figure_->displayObject()->setScaleX(speed > 0 ? 1 : -1);
}

}  // namespace model::locationGlider
