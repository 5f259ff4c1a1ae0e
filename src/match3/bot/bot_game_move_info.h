#pragma once

#include <span>

#include "match3/core/cell_position.h"

namespace match3 {

class DestroyPlan;
class LevelScope;

/// What a player does: he moves a piece from one cell into the next, or taps a bomb twice.
struct BotMove {
    CellPosition from;
    CellPosition to;

    bool isDoubleTouch() const { return from == to; }
    /// Makes the move on the model. It must be a possible one.
    void play(LevelScope& level) const;

    bool operator==(const BotMove&) const = default;
};

/// How much some moves destroyed.
struct TotalDestructionInfo {
    /// Counts in a plan that was applied, and those that it set off.
    void add(DestroyPlan& plan);

    /// Items and objects that went.
    int totalDestructionKoef = 0;
    /// Objects that went, and powerups that came.
    int componentsDestructionKoef = 0;
    /// Hits on ivy, moss and honey.
    int growingUpComponentsDestructionKoef = 0;
};

/// A line of moves that was tried: how it begins and what came of it.
struct BotGameMoveInfo {
    BotMove firstMove = {};
    double gamePreciseProgressAfterMove = 0;
    TotalDestructionInfo totalDepthDestructionInfo = {};
    /// How many moves it took to win; 0 when it didn't.
    int movesToWin = 0;
};

/// The line that wins soonest, or else brings the goals furthest. Among those that are about equal,
/// hits on what grows come first, then destruction, then the order of the list. There must be a
/// line.
const BotGameMoveInfo& getMaxProgressMoveInfo(std::span<const BotGameMoveInfo> lines);

}  // namespace match3
