#pragma once

#include <bitset>

#include "match3/field/game_cell.h"
#include "match3/refill/magic.h"

namespace match3 {

/// Fills the board up after a destruction. In each step everything that can goes one cell down, or
/// through one portal, and new items come in at the top; this goes on until nothing moves any more.
/// The board changes while the refill is worked out; the `MAGic` is the record of it.
class Refill {
public:
    explicit Refill(LevelScope& scope);

    MAGic run();

private:
    using CellSet = std::bitset<maxBoardSide * maxBoardSide>;

    bool createNextStep();
    bool goesRound();
    void letMovingDownLeave();
    void createStepSparks();
    bool fill(GameCell& cell);

    // ---- From where an empty cell can be filled now, or null ----

    /// The entry of the portal that ends on the cell, if something waits there.
    GameCell* isAppearPortal(const GameCell& cell) const;
    GameCell* canDropFromAbove(const GameCell& cell) const;
    /// Things slide only into a cell that nothing will reach from above.
    GameCell* canDropFromTopLeftOrRight(const GameCell& cell) const;

    GameCell* canDropFrom(const GameCell& cell, DirectionType side, DirectionType move) const;
    /// Whether what lies on the cell can leave it in this step.
    bool isReady(GameCell& cell) const;

    void generate(GameCell& cell);
    void move(GameCell& from, GameCell& to, MAGicSparkActionType action);
    MAGicSpark& addSpark(GameCell& from, GameCell& to, MAGicSparkActionType action);

    /// Lets board objects that somebody waits for take the place of some of the newest items.
    void checkComponentsToGenerate();

    LevelScope& scope_;
    std::span<GameCell> cells_;
    ComponentsCreationByMAGicRequiringManager& requests_;
    MAGic magic_;
    size_t firstSparkOfStep_ = 0;
    /// The cells that something has reached in this step. It stays there until the next one.
    CellSet filled_;
    /// A portal emptied its entry after the row of the entry had its turn.
    bool repeat_ = false;
    size_t stepsWithoutArrival_ = 0;
    /// The empty cells some steps ago, but after the last arrival.
    CellSet holesBefore_;
};

}  // namespace match3
