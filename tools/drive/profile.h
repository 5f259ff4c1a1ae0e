#pragma once

#include "scenario.h"

/// Commands for what happens to the player's profile without his doing.
void addProfileCommands(Scenario& scenario);
