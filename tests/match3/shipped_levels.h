#pragma once

#include "match3/assets/xml/games/level_files.h"

namespace match3::test {

/// Tests that need real levels take the first ones.
inline constexpr int firstLevelsCount = 40;
inline constexpr const char* shippedFolder = "asseets/data/games/Match3Game";

/// The game's own levels, patterns and energy.
inline LevelFiles shippedFiles() {
    return LevelFiles(shippedFolder);
}

}  // namespace match3::test
