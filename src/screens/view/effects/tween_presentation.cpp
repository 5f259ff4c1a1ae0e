/*
 * Moves numbers of objects between a hidden and a shown end. Each property keeps its own time on
 * the way, and the presentation hands it the seconds of every step, negated while hiding, so a
 * turn midway goes back from where the number stands. Once a step finds all of them at their end,
 * steps do nothing until `setVisible()` sets them going again.
 */
#include "screens/view/effects/tween_presentation.h"

#include <algorithm>

#include "utils/errors.h"

namespace view {

AnimatedProperty::AnimatedProperty(Ref<Object> target, const std::string& property, double from,
                                   double to, double seconds, Easing easing)
    : target_(std::move(target)), seconds_(seconds), easing_(std::move(easing)) {
    const double now = target_->getProperty(property).toNumber();
    from_ = std::isnan(from) ? now : from;
    to_ = std::isnan(to) ? now : to;
    target_->setProperty(property, now);  // an error for what can't be animated
    property_ = target_->properties()->find(property);
}

void AnimatedProperty::setFrom(double from) {
    from_ = from;
    write();
}

void AnimatedProperty::setTo(double to) {
    to_ = to;
    write();
}

bool AnimatedProperty::apply(double seconds) {
    // The check comes before the move, so the step that reaches the end still returns false. With
    // 1 second in all and 0.9 passed, a step of 0.2 lands on 1, and the next one returns true.
    if (seconds > 0 ? passed_ >= seconds_ : passed_ <= 0) return true;
    jumpTo(std::clamp(passed_ + seconds, 0.0, seconds_));
    return false;
}

void AnimatedProperty::jumpTo(double passed) {
    passed_ = passed;
    write();
}

void AnimatedProperty::write() {
    property_->set(*target_, from_ + (to_ - from_) * easing_(passed_ / seconds_));
}

Ref<IAnimatedProperty> TweenPresentation::animate(const Ref<Object>& target,
                                                  const std::string& property, double from,
                                                  double to, double seconds, Easing easing) {
    // The list holds the property as well, so it keeps moving when the caller drops the result,
    // until `release()` clears the list.
    return properties_.emplace_back(
        make<AnimatedProperty>(target, property, from, to, seconds, std::move(easing)));
}

void TweenPresentation::setVisible(bool visible) {
    visible_ = visible;
    arrived_ = false;
}

void TweenPresentation::head(bool visible, bool immediately) {
    setVisible(visible);
    if (!immediately) return;
    for (const auto& each : properties_) visible ? each->show() : each->hide();
    arrived_ = true;
}

void TweenPresentation::releaseOnHide(bool removeObject, std::function<void()> callback) {
    if (removeObject) throw NotImplementsError(this, "removeObject not supported");
    releaseOnArrival_ = true;
    released_ = std::move(callback);
}

void TweenPresentation::release() {
    properties_.clear();
    // The callback is taken out before it runs, so a second `release()`, even from within it,
    // doesn't call it again.
    if (auto released = std::exchange(released_, nullptr)) released();
}

void TweenPresentation::advanceTime(double seconds) {
    if (arrived_) return;
    arrived_ = true;
    for (const auto& each : properties_) {
        // Every property gets its step, also after one that is still moving, as their durations
        // may differ.
        if (!each->apply(visible_ ? seconds : -seconds)) arrived_ = false;
    }
    // This waits for the end of the loop, because `release()` clears the list that the loop walks.
    if (arrived_ && releaseOnArrival_) release();
}

}  // namespace view
