#pragma once

#include "levels/level_shelf.h"

namespace match3::design {

// Each prints a line for every level, plays in `jobs` processes, and is false when a level has a
// flaw. The file of such a level stays as it was.

/// Makes level files of a file of sketches. What the bot found is remembered beside that file, so
/// only new and changed boards are played.
bool draft(const LevelShelf& shelf, const std::filesystem::path& sketches, int jobs);

/// Finds the moves of level files anew.
bool retune(const LevelShelf& shelf, const std::vector<LevelName>& names, int jobs);

}  // namespace match3::design
