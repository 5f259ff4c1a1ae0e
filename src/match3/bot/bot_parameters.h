#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace match3 {

// A game is one play of a level; a run is all games of one level with one generator pattern; a
// batch is all runs that were asked for together.

/// What all games of a batch have in common.
struct BaseBotParameters {
    /// Games in each run.
    int playCount = 1;
    /// How many moves the bot looks ahead.
    int depth = 1;
    /// Whether the level says how many moves a game has. If not, `movesCount` does.
    bool movesCountFromLevel = true;
    int movesCount = 0;
    /// The same seed gives the same games.
    uint64_t seed = 1;
};

/// A batch: each level with each pattern.
struct BotRequestParameters : BaseBotParameters {
    std::vector<std::filesystem::path> levels = {};
    /// The ids of the patterns; none stands for the pattern that each level has for rank 0.
    std::vector<std::optional<int>> patterns = {std::nullopt};
};

/// A run. Its `movesCount` is what its games had, wherever that came from.
struct BotRunParameters : BaseBotParameters {
    std::string levelId = {};
    int generatorPatternID = 0;
};

}  // namespace match3
