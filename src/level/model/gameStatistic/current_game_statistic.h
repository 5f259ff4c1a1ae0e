#pragma once

#include <vector>

#include "board/model/gameStatus/game_status.h"
#include "level/model/gameStatistic/player_rank.h"
#include "match3/powerups/bonus_type.h"

namespace match3 {
class LevelScope;
}

namespace model::gameStatistic {

/// Watches a level from its start: how hard it is, and which boosters the player spends on it. The
/// container gives it until the level closes.
class CurrentGameStatistic final : public virtual Object {
public:
    explicit CurrentGameStatistic(Inject in);
    void init() override;

    const ILevelId& level() const { return *levelId_; }
    /// The player's rank when the level began, and the pattern that the level chose by it; 0 when
    /// it has none.
    int rank() const { return rank_; }
    int pattern() const { return pattern_; }

    /// A bit for each kind, by its order.
    int powerupsUsedFlags() const;
    int powerupsUsed(match3::BonusType type) const;
    int powerupsUsedByCategory(match3::BonusType type, match3::PowerupCategory category) const;

    /// Tells the player's rank how the level went, once. A level that was left before the first
    /// move doesn't count. Called along with the result, so that both are saved together.
    void record();

private:
    Ref<PlayerRank> ranks_;
    Ref<ILevelId> levelId_;
    Ref<match3::LevelScope> level_;
    Ref<gameStatus::IGameStatus> status_;
    int rank_ = 0;
    int pattern_ = 0;
    std::vector<Ref<match3::IGameBonus>> used_;
    bool recorded_ = false;
};
using ICurrentGameStatistic = CurrentGameStatistic;

}  // namespace model::gameStatistic
