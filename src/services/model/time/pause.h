#pragma once

#include <cmath>

#include "services/model/time/time.h"

namespace model::time {

/// Whether more than `pauseMs` lies between now and a stored moment. One that lies ahead was stored
/// by a clock that was wrong, and mustn't hold anything back until it comes.
inline bool isPauseOver(ITime& clock, double since, double pauseMs) {
    return std::abs(clock.ms() - since) > pauseMs;
}

}  // namespace model::time
