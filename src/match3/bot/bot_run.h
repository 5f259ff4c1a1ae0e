#pragma once

#include <vector>

#include "match3/bot/bot_move_search.h"
#include "match3/bot/bot_statistics.h"

namespace match3 {

/// All games of one level with the pattern that it has been given, played in small steps, so that a
/// program with a window can draw in between.
class BotRun final : public virtual Object {
public:
    BotRun(LevelAsset& level, const BaseBotParameters& common);

    const BotRunParameters& parameters() const { return parameters_; }

    /// Looks a little further for the next move, and makes it once that is found. True when it
    /// finds that the game is over.
    bool step();
    /// There is always one game at least.
    bool finished() const { return !games_.empty() && std::ssize(games_) >= parameters_.playCount; }
    /// Of the games that are over.
    BotStatistics statistics() const;

    /// Tells how many games are played, about a hundred times.
    Signal<int> progressed;

protected:
    void onDestroy() override { closeGame(); }

private:
    void startNextPlay();
    void onePlayComplete();
    void closeGame();

    const Ref<LevelAsset> asset_;
    BotRunParameters parameters_;
    const double startMs_;
    std::vector<BotOneRunStatistic> games_;

    // The game that is being played; null between two.
    Ref<BotMoveSearch> search_;
    Ref<LevelScope> level_;
    BotOneRunStatistic game_;
};

}  // namespace match3
