#pragma once

#include "scenario.h"

/// `skip to QUEST`, `do tasks` and `skip scenes`.
void addQuestCommands(Scenario& scenario);
