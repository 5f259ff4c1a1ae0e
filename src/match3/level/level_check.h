#pragma once

namespace match3 {

class LevelAsset;

/// Refuses a level that can't be won or would break the board, with a `DataError` that names the
/// element and the reason: `Row 3, Cell 2, GameComponent "portal": …`. Elements count from 1.
void checkLevel(LevelAsset& level);

}  // namespace match3
