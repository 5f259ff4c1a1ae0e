#pragma once

#include "level_player.h"

/// "wait line", "wait reward", "announce shuffle", "spend moves", "open reward NUTS BONUS
/// CRYSTALS".
void addLevelWindowCommands(Scenario& scenario, LevelPlayer& player);
