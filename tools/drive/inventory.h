#pragma once

#include "scenario.h"

/// The things that the player owns:
///
///     buy powerup_bomb           as a tap on its card in the store does
///     use item_cauldron
///     expect owned NAME 2
void addInventoryCommands(Scenario& scenario);
