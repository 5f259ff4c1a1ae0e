#pragma once

#include <vector>

#include "match3/destroyer/destroy_plan.h"

namespace match3 {

/// One possible move: a swap, or a double tap when both cells are the same.
struct MoveVariant {
    GameCell* fromCell;
    GameCell* toCell;
    Ref<DestroyPlan> defaultDestroyPlan = nullptr;
    std::optional<DestroyerType> destroyerType = std::nullopt;
    std::vector<FitCells> fittedCells = {};
};

/// How much the list of moves tells of each.
enum class MoveVariantInfoType : uint8_t {
    JUST_MOVE_VARIANT,     // the two cells
    INCLUDE_DESTROY_PLAN,  // and the plan that the move would set off
    FOR_NEXT_MOVE_HELPER,  // and what kind of destruction it is, with the matched groups
};

}  // namespace match3
