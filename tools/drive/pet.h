#pragma once

#include "scenario.h"

/// Commands that care for the pet.
void addPetCommands(Scenario& scenario);

/// To and fro over the pet's head for so many seconds.
void strokePet(Scenario& scenario, double seconds);
