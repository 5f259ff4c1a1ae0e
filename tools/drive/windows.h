#pragma once

#include "scenario.h"

/// Commands for windows that no button of a new player's game leads to.
void addWindowCommands(Scenario& scenario);
