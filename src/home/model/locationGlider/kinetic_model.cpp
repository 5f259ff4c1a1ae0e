/*
 * Moves a point through the air, turning acceleration into speed and speed into place. A steady
 * power and timed pushes add up in advanceTime().
 */
#include "home/model/locationGlider/kinetic_model.h"

#include <algorithm>
#include <cmath>

namespace model::locationGlider {
namespace {

constexpr double MIN_POWER = 200;

}  // namespace

double AirVector::length() const {
    return std::hypot(x, y, h);
}

AirVector AirVector::scaledTo(double wanted) const {
    const double now = length();
    return now > 0 ? *this * (wanted / now) : *this;
}

void KineticModel::moveTo(const AirVector& place) {
    place_ = place;
    speed_ = power_ = {};
}

void KineticModel::applyPower(const AirVector& acceleration) {
    // A zero vector has no direction to scale, so it stays zero and the butterfly coasts.
    power_ = acceleration.length() < MIN_POWER ? acceleration.scaledTo(MIN_POWER) : acceleration;
}

void KineticModel::applyPush(const AirVector& acceleration, double seconds) {
    pushes_.push_back({acceleration, seconds});
}

void KineticModel::advanceTime(double seconds) {
    const AirVector before = speed_;
    speed_ = speed_ + power_ * seconds;
    for (Push& each : pushes_) {
        // A push works for the whole step in which it runs out.
        each.left -= seconds;
        speed_ = speed_ + each.acceleration * seconds;
    }
    std::erase_if(pushes_, [](const Push& each) { return each.left <= 0; });
    if (speed_.length() > maxSpeed) speed_ = speed_.scaledTo(maxSpeed);
    // Uses the mean speed of the step: from 0 to 100 in 0.1 s moves it by 5.
    place_ = place_ + (before + speed_) * (0.5 * seconds);
    place_.h = std::max(0.0, place_.h);
}

}  // namespace model::locationGlider
