#pragma once

#include "scenario.h"

/// "store page" gives the game one, before it starts. "updated" starts it again as a newer version
/// than the last time; "announce update optional|important" speaks for the server.
void addAnalyticsCommands(Scenario& scenario);
