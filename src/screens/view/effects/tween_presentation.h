#pragma once

#include <cmath>
#include <string>
#include <vector>

#include "platform/core/properties.h"
#include "platform/display/easing.h"
#include "screens/view/effects/presentation.h"

namespace view {

/// A number of some object that differs between shown and hidden.
class AnimatedProperty final : public virtual Object {
public:
    AnimatedProperty(Ref<Object> target, const std::string& property, double from, double to,
                     double seconds, Easing easing);

    double from() const { return from_; }
    double to() const { return to_; }
    /// A new end shows at once.
    void setFrom(double from);
    void setTo(double to);

    /// Moves on, or back when `seconds` is negative. Tells whether it had arrived before.
    bool apply(double seconds);
    void show() { jumpTo(seconds_); }
    void hide() { jumpTo(0); }

private:
    void jumpTo(double passed);
    void write();

    const Ref<Object> target_;
    const Property* property_;
    double from_;
    double to_;
    const double seconds_;
    const Easing easing_;
    double passed_ = 0;
};
using IAnimatedProperty = AnimatedProperty;

/// Lets things come and go by changing numbers of theirs: a place, an alpha, a width. It begins
/// hidden, and moves on the clock to which its user adds it.
class TweenPresentation final : public IPresentation, public IAnimatable {
public:
    /// An end that isn't given is what the number is now.
    Ref<IAnimatedProperty> animate(const Ref<Object>& target, const std::string& property,
                                   double from = NAN, double to = NAN, double seconds = 1,
                                   Easing easing = easing::easeInOut);

    bool visible() const override { return visible_; }
    void setVisible(bool visible) override;
    void show(bool immediately = false) override { head(true, immediately); }
    void hide(bool immediately = false) override { head(false, immediately); }

    /// Unlike others, this ends when any way is over, in or out. It presents no object that it
    /// could remove.
    void releaseOnHide(bool removeObject = false, std::function<void()> callback = {}) override;
    void release() override;

    void advanceTime(double seconds) override;

private:
    void head(bool visible, bool immediately);

    std::vector<Ref<AnimatedProperty>> properties_;
    bool visible_ = false;
    bool arrived_ = false;
    bool releaseOnArrival_ = false;
    std::function<void()> released_;
};

}  // namespace view
