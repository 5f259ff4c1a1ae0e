#pragma once

#include "services/model/time/time.h"

namespace model::time {

/// Whether more than `pauseMs` has passed since a stored moment. One that lies ahead was stored by
/// a clock that was wrong, and mustn't hold anything back until it comes. Clocks are set right by
/// seconds all the time.
inline bool isPauseOver(ITime& clock, double since, double pauseMs) {
    constexpr double SMALL_STEP_MS = 60'000;
    const double passed = clock.ms() - since;
    return passed > pauseMs || passed < -SMALL_STEP_MS;
}

}  // namespace model::time
