#pragma once

#include "scenario.h"

/// `skip to QUEST`, `do tasks [QUEST]`, `skip scenes` and `skip until #NAME`.
void addQuestCommands(Scenario& scenario);
