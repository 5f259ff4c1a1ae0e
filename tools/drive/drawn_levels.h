#pragma once

class LevelPlayer;
class Scenario;

/// Teaches a scenario to draw a small level in its own lines, and to open it.
void addDrawnLevels(Scenario& scenario, LevelPlayer& player);
