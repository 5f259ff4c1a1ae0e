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
    /// Tries one more move; false when none is left.
    bool tryNext();
    /// The best one of those that were tried.
    std::optional<BotMove> bestMove() const;

protected:
    void onDestroy() override { board_->destroy(); }

private:
    /// A position that the search has reached, and the moves that it tries from there.
    struct Position {
        BotGameFieldCurrentStateSaver state;
        std::vector<BotMove> moves;
        /// The moves that led there.
        BotGameMoveInfo line;
        size_t tried = 0;
    };

    std::vector<BotMove> possibleMoves();
    /// Whether there is anything to try from where the board stands.
    bool goOnFromHere(const BotGameMoveInfo& line);

    const Ref<LevelScope> board_;
    const int depth_;
    /// From the start to the one from which moves are tried now.
    std::vector<Position> positions_;
    /// The plans of the move that is being tried.
    std::vector<Ref<DestroyPlan>> plans_;
    std::vector<BotGameMoveInfo> finalLines_;
};

}  // namespace match3
