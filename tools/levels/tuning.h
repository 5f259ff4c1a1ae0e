#pragma once

#include <string>
#include <vector>

#include "levels/design_rules.h"
#include "match3/bot/bot_statistics.h"

namespace match3::design {

/// Games of a level with more moves than it will get. No pattern looks at the limit, so they tell
/// the wins for every smaller one.
class Trial {
public:
    /// Limits that are pleasant to play.
    static constexpr int fewestMoves = 15;
    static constexpr int mostMoves = 40;

    /// A few games, which tell roughly how long the level is.
    static Trial glance(LevelAsset& level);
    /// As many as it takes for other seeds to land in the band, too.
    static Trial thorough(LevelAsset& level, WinBand band, int likelyMoves);

    double winPercent(int moves) const;
    /// The limit whose wins come nearest to the middle of the band; none when it is beyond these
    /// games.
    std::optional<int> movesFor(WinBand band) const;
    /// How far the goals got in the games that were lost, in percent.
    int lostProgress() const;
    /// Games that ended because nothing could be moved any more.
    int stuckGames() const;

private:
    Trial(LevelAsset& level, int games, int moves, uint64_t seed);

    int moves_;
    std::vector<BotOneRunStatistic> games_;
};

/// The moves of a level, or why it gets none.
struct Tuning {
    int moves = 0;
    int winPercent = 0;
    std::string flaw = {};
};

/// Goes on from a glance at the level, unless that shows it to be hopeless.
Tuning tune(LevelAsset& level, WinBand band, const Trial& glance);

}  // namespace match3::design
