#pragma once

#include <optional>
#include <vector>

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

protected:
    void onDestroy() override { board_->destroy(); }

private:
    std::vector<BotMove> possibleMoves();
    /// Tries every way in which the line that is on the board can go on.
    void runNextMove(const BotGameMoveInfo& line, int depth);

    const Ref<LevelScope> board_;
    const int depth_;
    /// The plans of the move that is being tried.
    std::vector<Ref<DestroyPlan>> plans_;
    std::vector<BotGameMoveInfo> finalLines_;
};

}  // namespace match3
