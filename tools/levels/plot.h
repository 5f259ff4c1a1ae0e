#pragma once

#include <iosfwd>

#include "levels/level_shelf.h"

namespace match3::design {

/// Draws win rate over level as an SVG, from the lines of `pomki-bot --levels`. Tells of each level
/// that is refused or outside its band, and is false when there is one.
bool plot(const LevelShelf& shelf, std::istream& botLines, const std::filesystem::path& svg);

}  // namespace match3::design
