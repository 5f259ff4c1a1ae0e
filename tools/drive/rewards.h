#pragma once

#include "scenario.h"

/// Commands that give rewards, and open the offer of lives.
void addRewardCommands(Scenario& scenario);
