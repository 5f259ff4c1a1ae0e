#pragma once

#include "scenario.h"

/// The game in one of its modes: "normal", "math3_test".
Scenario::Program playGame(const std::string& mode);
