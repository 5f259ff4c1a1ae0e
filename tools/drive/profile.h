#pragma once

#include "scenario.h"

/// What happens to the player's profile without his doing:
///
///     script giveBuff 1 hour unlimit_health    a call of the data files' scripts
///     clock 90                                 moves the device's clock by so many minutes
void addProfileCommands(Scenario& scenario);
