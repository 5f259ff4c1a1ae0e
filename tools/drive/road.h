#pragma once

#include "level/model/gameLevels/side_sequences.h"
#include "level_player.h"

/// The first trip without its event, so that its levels lead home. `levels` replaces its `Level`
/// elements.
Ref<model::gameLevels::LevelsSequence> makeSideSequence(Injector& injector, int index, int tries,
                                                        const std::string& levels = {});

/// "player lives N", "expect lives N", "expect coins N", "player trip N", "kill", "side level N
/// [TRIES]", and "side window N [TRIES]" for its start window.
void addRoadCommands(Scenario& scenario, LevelPlayer& player);
