#pragma once

#include <string>

namespace match3 {

class LevelAsset;

/// Refuses a level that can't be won or would break the board, with a `DataError` that names the
/// element and the reason: `Row 3, Cell 2, GameComponent "portal": …`. Elements count from 1.
void checkLevel(LevelAsset& level);

/// The same for the level's `generator`, once a pattern was chosen for it. `element` is blamed.
void checkGenerator(LevelAsset& level, const std::string& element);

}  // namespace match3
