#pragma once

#include <vector>

#include "match3/destroyer/destroy_plan.h"

namespace match3 {

/// One possible move: a swap, or a double tap when both cells are the same.
struct MoveVariant {
    /// The move that sets a plan off: its kind and its matches are those of the plan, unless `type`
    /// says otherwise.
    static MoveVariant of(GameCell& from, GameCell& to, const Ref<DestroyPlan>& plan,
                          std::optional<DestroyerType> type = std::nullopt) {
        if (!plan) return {&from, &to, nullptr, type};
        return {&from, &to, plan, type.value_or(plan->destroyerType), plan->destroyedFittedCells};
    }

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
