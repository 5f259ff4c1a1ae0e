#pragma once

#include <utility>

#include "board/model/gameLevels/level_id.h"
#include "services/model/journal/event_context.h"
#include "services/model/stats/stats.h"
#include "utils/enum.h"

namespace match3 {
class GameStepsCounter;
class GameTasksList;
class LevelAsset;
}  // namespace match3

namespace model::profile {

// ---- Entering a level.

/// Why a level can't be entered.
class GameEnterError final : public Enum<GameEnterError> {
public:
    static Constant HEALTH, NO_MORE_LEVELS;
    using Enum::Enum;
};
inline GameEnterError::Constant GameEnterError::HEALTH = define("health");
inline GameEnterError::Constant GameEnterError::NO_MORE_LEVELS = define("no_more_levels");

/// The lives that a level of the main sequence costs: the stat "gameEnterPrice".
class StatGameEnterPrice final : public stats::AbstractStat {
public:
    explicit StatGameEnterPrice(Inject in) : AbstractStat(in, 1) {}
};
using IStatGameEnterPrice = StatGameEnterPrice;

// ---- Leaving it.

/// Goes with the coins of a won level.
class LevelCompleteEventContext final : public journal::IEventContext {
public:
    explicit LevelCompleteEventContext(int level)
        : IEventContext("level_complete", {{"level", level}}) {}
};

/// How a level went.
class GameResult final : public virtual Object {
public:
    GameResult(Ref<gameLevels::ILevelId> played, bool won, double reached, int limit, int made)
        : level(std::move(played)),
          success(won),
          progress(reached),
          steps(limit),
          stepsSpended(made) {}

    const Ref<gameLevels::ILevelId> level;
    const bool success;
    /// The share of its goals that was reached.
    const double progress;
    /// The moves that the level gives, without bought ones, and the moves that were made.
    const int steps;
    const int stepsSpended;
};
using IGameCompleteResult = GameResult;

// One of the two is sent whenever the screen of a level leaves, also before the first move.
class NtfGameWinned final : public Notice<IGameCompleteResult&> {};
class NtfGameFaulted final : public Notice<IGameCompleteResult&> {};

/// Tells everybody of the result of the open level.
class AnnounceGameResult : public Command {
public:
    AnnounceGameResult(Inject in, bool success);
    void execute() final;

private:
    const bool success_;
    Ref<gameLevels::ILevelId> level_;
    Ref<match3::LevelAsset> asset_;
    Ref<match3::GameTasksList> tasks_;
    Ref<match3::GameStepsCounter> steps_;
    Ref<NtfGameWinned> winned_;
    Ref<NtfGameFaulted> faulted_;
};
class GiveGameRewards final : public AnnounceGameResult {
public:
    explicit GiveGameRewards(Inject in) : AnnounceGameResult(in, true) {}
};
/// It takes nothing: the life of a lost level was reserved at its first move.
class GiveGameFines final : public AnnounceGameResult {
public:
    explicit GiveGameFines(Inject in) : AnnounceGameResult(in, false) {}
};

}  // namespace model::profile
