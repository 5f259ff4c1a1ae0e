/*
 * Forwards adding, removing and asking to the clock of the screen that is current at the moment of
 * the call, looked up anew each time. A remove() after a change of screen thus asks the new clock,
 * not the one that took the animatable in.
 */
#include "screens/view/application/virtual_clock.h"

#include "utils/errors.h"

namespace view {

Clock& VirtualClock::current() const {
    // The view is held weakly. Once it has gone, calls land on a clock that nothing here advances,
    // so late removals still have an object to talk to.
    return view_ ? *view_->currentScreenClock() : *stopped_;
}

void VirtualClock::add(const Ref<IAnimatable>& animatable) {
    current().add(animatable);
}

void VirtualClock::remove(IAnimatable* animatable) {
    current().remove(animatable);
}

bool VirtualClock::contains(const IAnimatable* animatable) const {
    return current().contains(animatable);
}

void VirtualClock::removeTweens(const Object* target) {
    current().removeTweens(target);
}

bool VirtualClock::containsTweens(const Object* target) const {
    return current().containsTweens(target);
}

void VirtualClock::addActive(const Ref<IActiveAnimatable>& animatable) {
    current().addActive(animatable);
}

void VirtualClock::removeActive(IActiveAnimatable* animatable) {
    current().removeActive(animatable);
}

// From here on everything throws: whoever needs delays or the time has to take a real clock.
bool VirtualClock::active() const {
    throw NotImplementsError(this, "active");
}

Ref<IAnimatable> VirtualClock::delayCall(Object*, double, std::function<void()>) {
    throw NotImplementsError(this, "delayCall");
}

void VirtualClock::advanceTime(double) {
    throw NotImplementsError(this, "advanceTime");
}

double VirtualClock::elapsedTime() const {
    throw NotImplementsError(this, "elapsedTime");
}

void VirtualClock::clear() {
    throw NotImplementsError(this, "clear");
}

}  // namespace view
