#pragma once

#include <type_traits>
#include <utility>
#include <vector>

#include "platform/core/signal.h"
#include "platform/display/clock.h"
#include "screens/utils/tween/animation.h"
#include "utils/package.h"

namespace utils {

/// Several numbers that change together for a while:
///
///     ActFactory()
///         .add(make<EasingAnimation>(scroll->x(), there.x, easing::easeOut))
///         .add(make<EasingAnimation>(scroll->y(), there.y, easing::easeIn))
///         .play(1.6, clock)
///         ->onApply(this, [this](double x, double y) { scroll_->moveTo(x, y); })
///         ->onComplete(this, [this] { scroll_->release(); });
///
/// It lives on its clock until it is complete.
class Act final : public IAnimatable {
public:
    Act(std::vector<Ref<const IAnimation>> animations, double seconds, Ref<Clock> clock)
        : animations_(std::move(animations)),
          values_(animations_.size()),
          seconds_(seconds),
          clock_(std::move(clock)) {}
    void init() override { clock_->add(this); }

    /// Called in each tick with the numbers, in their order; the last time with their end values.
    template <class F>
    Act* onApply(Object* owner, F apply) {
        applied_.add(owner, [apply = std::move(apply)](const std::vector<double>& now) mutable {
            if constexpr (std::is_invocable_v<F&, double>) {
                apply(now[0]);
            } else if constexpr (std::is_invocable_v<F&, double, double>) {
                apply(now[0], now[1]);
            } else if constexpr (std::is_invocable_v<F&, double, double, double>) {
                apply(now[0], now[1], now[2]);
            } else {
                apply(now);
            }
        });
        return this;
    }
    /// At once when it is over already.
    Act* onComplete(Object* owner, std::function<void()> complete);

    void advanceTime(double seconds) override;

private:
    std::vector<Ref<const IAnimation>> animations_;
    std::vector<double> values_;
    const double seconds_;
    double passed_ = 0;
    Ref<Clock> clock_;  // none once it is complete
    Signal<const std::vector<double>&> applied_;
    Signal<> completed_;
};

/// Plays the same act as often as it is wanted.
class ActFactory {
public:
    ActFactory& add(Ref<const IAnimation> animation) {
        animations_.push_back(std::move(animation));
        return *this;
    }
    Ref<Act> play(double seconds, const Ref<Clock>& clock) const {
        return make<Act>(animations_, seconds, clock);
    }

private:
    std::vector<Ref<const IAnimation>> animations_;
};

/// Keeps something on a clock until it is released.
class SuspendedAnimatable final : public ISuspended {
public:
    SuspendedAnimatable(Ref<Clock> clock, Ref<IAnimatable> animated)
        : clock_(std::move(clock)), animated_(std::move(animated)) {}
    void init() override { clock_->add(animated_); }

    void release() override {
        if (animated_) clock_->remove(animated_.get());
        animated_ = nullptr;
    }

private:
    const Ref<Clock> clock_;
    Ref<IAnimatable> animated_;
};

}  // namespace utils
