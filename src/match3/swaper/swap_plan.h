#pragma once

#include <span>
#include <vector>

#include "match3/components/game_component_params.h"
#include "match3/core/small_list.h"
#include "platform/core/object.h"

namespace match3 {

class GameCell;
class GameComponent;

/// A board object that leaves its cell.
struct CellSwapTarget {
    Ref<GameComponent> targetComponent;
    /// It travels covered by others.
    bool blocked = false;
};

/// Everything that leaves one cell when its contents move.
struct CellSwapPlan {
    /// What can leave: the item or, in its place, the top object. With `fullStack` all that isn't
    /// fixed to the cell, as falls and turns take it.
    static CellSwapPlan of(GameCell& cell, bool fullStack = false);

    /// Nothing is left to move.
    bool isEmpty() const;
    bool containsComponent(const GameComponent& component) const;

    GameCell* cell = nullptr;
    /// Whether the place of the item changes hands. With item `NONE` the cell only receives.
    bool hasItemTarget = false;
    bool itemBlocked = false;
    GameItemType itemType = GameItemType::NONE;
    /// From the bottom.
    SmallList<CellSwapTarget, 1> components;
};

/// The exchange of two cells' contents. Items change places only when both cells let go of theirs.
struct SwapPlan {
    static SwapPlan of(GameCell& first, GameCell& second, bool fullStack = false);

    /// The half of one of the two cells; any other cell is an error.
    const CellSwapPlan& getCellSwapPlan(const GameCell& cell) const;

    CellSwapPlan cellSwapPlan1;
    CellSwapPlan cellSwapPlan2;
};

/// The contents of several cells move one place on, and those of the last to the first: a shuffle,
/// a clover's turn, an ant trail, a frog's jump.
class CycledSwapPlan {
public:
    explicit CycledSwapPlan(std::vector<GameCell*> cells, bool fullStack = false,
                            bool applyNow = false);

    std::span<GameCell* const> cells() const { return cells_; }
    /// What left each of the cells.
    std::span<const CellSwapPlan> cellsSwapPlans() const { return plans_; }
    bool applied() const { return applied_; }
    /// One of the cells is a hole or can't let go of what it holds.
    bool isBlocked() const;
    /// Moves the contents; only once.
    void apply();

private:
    std::vector<GameCell*> cells_;
    std::vector<CellSwapPlan> plans_;
    bool applied_ = false;
};

}  // namespace match3
