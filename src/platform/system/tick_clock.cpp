#include "platform/system/tick_clock.h"

#include <algorithm>
#include <cmath>

int TickClock::ticksDue(double uptimeMs) {
    constexpr double mostAtOnce = 5;
    const double passed = (uptimeMs - lastMs_) / tickMs;
    lastMs_ = uptimeMs;
    owed_ = std::min(owed_ + passed, mostAtOnce);
    const int due = std::max(0, static_cast<int>(std::lround(owed_)));
    owed_ -= due;
    // A screen of nearly 60 pictures a second gets one tick for each. The small difference fades
    // away instead of adding up to a picture with two ticks or none, which the eye would notice.
    if (due == 1 && std::abs(passed - 1) < 0.1) owed_ *= 0.9;
    return due;
}
