#pragma once

#include "scenario.h"

/// `skip to QUEST`, `do tasks [CATEGORY]` and `skip scenes`.
void addQuestCommands(Scenario& scenario);
