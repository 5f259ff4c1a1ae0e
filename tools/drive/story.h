#pragma once

#include "scenario.h"

/// Commands that begin dialogs and give pages, without playing the story that far.
void addStoryCommands(Scenario& scenario);
