#pragma once

#include "scenario.h"

/// `skip to QUEST` and `skip scenes`.
void addQuestCommands(Scenario& scenario);
