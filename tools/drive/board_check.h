#pragma once

#include <string>
#include <vector>

#include "platform/core/injector.h"

/// Compares the resting board on the screen, and the counters beside it, with the model. Tells each
/// difference in a line.
std::vector<std::string> checkBoard(Injector& game);
