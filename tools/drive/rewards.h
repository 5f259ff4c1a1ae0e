#pragma once

#include "scenario.h"

/// Commands that give rewards.
void addRewardCommands(Scenario& scenario);
