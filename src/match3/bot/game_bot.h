#pragma once

#include "match3/bot/bot_statistics.h"
#include "platform/core/signal.h"

namespace match3 {

class LevelAsset;
class LevelFiles;

/// The automatic player. It plays levels on the model alone, without boosters, and is how they are
/// judged.
class GameBot {
public:
    /// A batch: run after run, the patterns of a level before the next level. A run whose level is
    /// refused, or in which the board fails, is told of and left out.
    BotSummaryStatistics execute(const BotRequestParameters& request, const LevelFiles& files);
    /// A run, with the pattern that the level has been given.
    BotStatistics start(LevelAsset& level, const BaseBotParameters& common);

    /// Tells the run and how many of its games are played, about a hundred times in each.
    Signal<const BotRunParameters&, int> progressed;
    Signal<const BotStatistics&> completed;
    /// Tells the file and the reason.
    Signal<const std::filesystem::path&, const std::string&> refused;
};

}  // namespace match3
