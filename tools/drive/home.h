#pragma once

#include "scenario.h"

/// Commands that take the player about his places, without unlocking them one by one.
void addHomeCommands(Scenario& scenario);
