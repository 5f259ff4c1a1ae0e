#pragma once

#include <cstdint>
#include <vector>

#include "match3/level/level_asset.h"

namespace match3 {

class LevelScope;

/// A level as it stands between two moves: the cells, the moves, and what goals and managers know.
/// It points at nothing in the level, so it can also be loaded into another one of the same file.
class BotGameFieldCurrentStateSaver {
public:
    explicit BotGameFieldCurrentStateSaver(LevelScope& level);

    void loadFieldState(LevelScope& level) const;

    const std::vector<int64_t>& progress() const { return progress_; }

private:
    std::vector<GameCellAsset> cells_;
    std::vector<int64_t> progress_;
};

}  // namespace match3
