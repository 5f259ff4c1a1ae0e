#pragma once

#include <span>
#include <vector>

#include "match3/destroyer/destroy_plan.h"
#include "match3/refill/components_creation_by_magic.h"
#include "match3/swaper/swap_plan.h"

namespace match3 {

/// What a step of the refill does to a cell.
enum class MAGicSparkActionType : uint8_t {
    MOVE,              // things fall or slide in from a neighbour above
    ITEM_GENERATE,     // a new item enters the board
    COMPONENT_CREATE,  // a board object enters instead
    PORTAL_MOVE,       // things come through a portal
    DESTROY,           // a snail or a caterpillar leaves at its exit
};

template <>
struct Names<MAGicSparkActionType> {
    using enum MAGicSparkActionType;
    static constexpr std::string_view title = "MAGicSparkActionType";
    static constexpr Named<MAGicSparkActionType> all[] = {{MOVE, "move"},
                                                          {ITEM_GENERATE, "item_generate"},
                                                          {COMPONENT_CREATE, "component_create"},
                                                          {PORTAL_MOVE, "portal_move"},
                                                          {DESTROY, "destroy"}};
};

/// One thing that happens in a refill.
struct MAGicSpark {
    /// Both are the same cell unless something moves.
    GameCell* from;
    GameCell* to;
    MAGicSparkActionType actionType;
    int step;
    int indexInStep;
    /// What moved.
    CellSwapPlan cellSwapPlan = {};
    /// By which plan a snail left.
    Ref<DestroyPlan> destroyPlan = nullptr;
    /// What came in instead of an item.
    Ref<GameComponent> createdComponent = nullptr;
    /// Somebody was waiting for a board object when this item came in, so one may take its place.
    bool mayBeComponent = false;
};

/// A refill, already carried out: how everything fell, slid and came in, step by step. In one step
/// an object moves by one cell or through one portal. Views replay it.
class MAGic final {
public:
    size_t stepCount() const { return stepEnds_.size(); }
    std::span<const MAGicSpark> step(size_t index) const;

    /// The cells through which the object on `cell` goes from a step on.
    std::vector<GameCell*> getFullDownPathForGeneratedCell(const GameCell& cell,
                                                           int firstStep) const;
    /// The cells through which the object now on `cell` came, the last first.
    std::vector<GameCell*> getFullPathForCell(const GameCell& cell) const;
    bool isObjectDestroyingInNextStep(const GameCell& cell, int step) const;

private:
    friend class Refill;

    std::vector<MAGicSpark> sparks_;
    /// Where the sparks of each step end.
    std::vector<size_t> stepEnds_;
};

using IMAGic = MAGic;

}  // namespace match3
