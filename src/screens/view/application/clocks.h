#pragma once

#include <string>

#include "platform/display/clock.h"
#include "utils/package.h"

namespace view {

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

}  // namespace view
