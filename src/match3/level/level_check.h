#pragma once

#include <string>
#include <vector>

#include "match3/core/cell_position.h"

namespace match3 {

class LevelAsset;

/// Refuses a level that can't be won or would break the board, with a `DataError` that has a line
/// for each fault: `Cell 2,1, portal: …` or `Task 1: …`. Cells are told by row and column, from 0.
/// Its log hears of what is merely odd.
void checkLevel(LevelAsset& level);

/// The same for the level's `generator`, once a pattern was chosen for it. `element` is blamed.
void checkGenerator(LevelAsset& level, const std::string& element);

/// The open cells into which no new item can fall, even once all that can go is gone.
std::vector<CellPosition> cellsThatStayEmpty(const LevelAsset& level);

}  // namespace match3
