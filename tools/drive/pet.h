#pragma once

#include "scenario.h"

/// Commands that care for the pet.
void addPetCommands(Scenario& scenario);
