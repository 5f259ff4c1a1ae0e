#pragma once

#include "scenario.h"

/// Lets a scenario play with a game server, and on several devices.
void addServerCommands(Scenario& scenario);
