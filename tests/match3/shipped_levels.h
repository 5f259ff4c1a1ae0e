#pragma once

#include "match3/assets/xml/games/level_files.h"

namespace match3::test {

inline constexpr int shippedLevelsCount = 40;
inline constexpr const char* shippedFolder = "asseets/data/games/Match3Game";

/// The game's own levels, patterns and energy.
inline LevelFiles shippedFiles() {
    return LevelFiles(shippedFolder);
}

}  // namespace match3::test
