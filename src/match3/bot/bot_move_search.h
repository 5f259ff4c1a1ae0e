#pragma once

#include <optional>
#include <vector>

#include "match3/bot/bot_game_field_current_state_saver.h"
#include "match3/bot/bot_game_move_info.h"
#include "match3/level/level_scope.h"

namespace match3 {

/// Starts a level without a screen: up to where a player could make his first move.
void startWithoutScreen(LevelScope& level);

/// Chooses moves by trying them all, so many deep. It tries them on a board of its own, with chance
/// of its own: the level that is played, its signals and its random numbers are left alone, and a
/// lucky refill that the search saw need not come again.
///
///     const auto search = make<BotMoveSearch>(level.asset());
///     while (const auto move = search->chooseMove(level)) move->play(level);
class BotMoveSearch final : public virtual Object {
public:
    explicit BotMoveSearch(LevelAsset& level, int depth = 1, uint64_t seed = 1);
    void init() override;

    /// The best move in a level of the same file, which must be between two moves. None when it is
    /// won, when its moves are spent, or when there is no move.
    std::optional<BotMove> chooseMove(LevelScope& running);

    // The same in steps, for a program that has to draw in between.
    void begin(LevelScope& running);
    /// Tries one more move with all that can follow it; false when none is left.
    bool tryNext();
    /// The best one of those that were tried.
    std::optional<BotMove> bestMove() const;

protected:
    void onDestroy() override { board_->destroy(); }

private:
    std::vector<BotMove> possibleMoves();
    /// Makes a move, and tries every way in which the line can go on after it.
    void runNextMove(const BotMove& move, BotGameMoveInfo line, int depth);

    const Ref<LevelScope> board_;
    const int depth_;
    std::optional<BotGameFieldCurrentStateSaver> start_;
    std::vector<BotMove> firstMoves_;
    size_t tried_ = 0;
    /// The plans of the move that is being tried.
    std::vector<Ref<DestroyPlan>> plans_;
    std::vector<BotGameMoveInfo> finalLines_;
};

}  // namespace match3
