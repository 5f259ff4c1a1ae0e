#pragma once

#include <string>

#include "platform/display/clock.h"
#include "utils/package.h"

namespace view {

class ApplicationView;

using IActiveClock = Clock;

// Motions run on one of three clocks, which the container gives. Without a name it is that of the
// screen which is shown: what runs there stops for good when the screen goes.
//
//     explicit HintMediator(Inject in) : clock_(in), later_(in.named(APPLICATION_CLOCK)) {}

/// Runs on from screen to screen: windows and panels move with it. As on the screens' clocks, a
/// long frame makes motions slower, not jump ahead.
inline const std::string APPLICATION_CLOCK = "application";
/// Real time that never stops, whatever a frame takes.
inline const std::string MAIN_CLOCK = "main";

/// The clock of one screen.
class ScreenClock final : public Clock {
public:
    explicit ScreenClock(std::string screenName) : screenName_(std::move(screenName)) {}
    std::string toString() const override { return "[object ScreenClock of " + screenName_ + "]"; }

private:
    const std::string screenName_;
};

/// Stands for the clock of whatever screen is shown. It only takes in and lets go: what else a
/// clock can do would depend on when it is asked.
class VirtualClock final : public Clock {
public:
    explicit VirtualClock(ApplicationView* view) : view_(view) {}

    void add(const Ref<IAnimatable>& animatable) override;
    void remove(IAnimatable* animatable) override;
    bool contains(const IAnimatable* animatable) const override;
    void removeTweens(const Object* target) override;
    bool containsTweens(const Object* target) const override;
    void addActive(const Ref<IActiveAnimatable>& animatable) override;
    void removeActive(IActiveAnimatable* animatable) override;

    bool active() const override;
    Ref<IAnimatable> delayCall(Object* owner, double seconds, std::function<void()> call) override;
    void advanceTime(double seconds) override;
    double elapsedTime() const override;
    void clear() override;

private:
    Clock& current() const;

    Weak<ApplicationView> view_;
};

}  // namespace view
