#pragma once

#include <string>

#include "match3/level/level_asset.h"

namespace match3 {

/// A board drawn as text, the way tests, scenarios and the sketches of levels do: one word a cell,
/// one line a row, and a line for each road. It has no goals and no generator yet. What can't be
/// read is an error. docs/levels.md has the whole notation.
///
///     ^1 ?  g+i .+stone2 #
///     ?  ?  ?   ?        ?
///     frog 1,0 1,4
Ref<LevelAsset> readDrawing(const std::string& drawing);

/// A goal told by what it is about, "ice" or "snail 3", or in full: "clear ivy byLevel",
/// "collectComponentsByCount stone1 5".
GameTaskAsset readGoal(const std::string& words);

}  // namespace match3
