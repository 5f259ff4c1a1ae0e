#pragma once

#include <optional>
#include <string>
#include <vector>

#include "match3/components/game_component_params.h"
#include "match3/energy/energy_asset.h"
#include "match3/field/kinds.h"
#include "match3/generators/generator_pattern.h"
#include "match3/tasks/game_task_asset.h"
#include "platform/core/logger.h"

namespace match3 {

/// One cell as a level file or a saved board describes it. What isn't said is decided by what lies
/// on the cell.
struct GameCellAsset {
    std::optional<GameCellType> type = std::nullopt;
    std::optional<GameItemType> itemType = std::nullopt;
    /// From the bottom. What grass hides isn't among them: the grass's own parameters tell of it.
    std::vector<GameComponentParams> gameComponents = {};

    /// The lowest object of that kind, or null.
    const GameComponentParams* find(GameComponentType kind) const;
};

/// Which pattern a level uses for a player's rank, and how many lost attempts make the rank rise.
struct LevelGeneratorPatternAsset {
    int id = 0;
    int attemptCount = 1;
};

/// One level, as its file tells it: the board, the moves, the goals and how new items are drawn.
class LevelAsset final : public virtual Object {
public:
    /// The level's name, such as "level_0001".
    std::string id;
    int movesLimit = 25;

    int rowCount = 0;
    int columnCount = 0;
    /// Row by row from the top, each from the left.
    std::vector<GameCellAsset> cells;

    std::vector<GameTaskAsset> tasks;

    /// One for each rank of the player, the first for rank 0.
    std::vector<LevelGeneratorPatternAsset> generatorPatterns;
    /// The pattern that is played: the file's own or the one chosen for the player's rank.
    std::optional<GeneratorPatternAsset> generator;
    /// Where energy comes from. It doesn't differ between levels.
    EnergyAsset energy;
    /// Hears of ranks that the level has no pattern for.
    Ref<ILogger> logger;

    /// The pattern for a player's rank, or the nearest one. A level without any is an error.
    const LevelGeneratorPatternAsset& getPattern(int rank) const;
    int getAttemptForRank(int rank) const { return getPattern(rank).attemptCount; }

    /// How many cells hold an object of that kind.
    int countCellsWith(GameComponentType type) const;
    const GameCellAsset& cell(int row, int column) const {
        return cells[static_cast<size_t>(row * columnCount + column)];
    }
};

}  // namespace match3
