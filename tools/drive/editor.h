#pragma once

#include "level_player.h"
#include "scenario.h"

/// A designer's hands in the level editor: its cells, its lists, and a folder for what he makes.
void addEditorCommands(Scenario& scenario, LevelPlayer& player);
