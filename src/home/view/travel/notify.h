#pragma once

#include "platform/core/signal.h"

namespace view {

/// Asks for the map of the planet, the screen "travel".
class NtfRequestTravelWindow final : public Notice<> {};

}  // namespace view
