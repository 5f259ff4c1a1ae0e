#pragma once

#include <optional>

#include "match3/destroyer/destroyer_type.h"
#include "platform/core/object.h"

namespace match3 {

class DestroyPlan;
class GameCell;
class GameCellOperationsVirtualStackList;

/// Anything whose action destroys: the match finder, the hammers, powerups, and some barriers with
/// their managers. Most answer only some of the questions.
class IDestroyer : public virtual Object {
public:
    /// The kind of its hits.
    virtual DestroyerType destroyerType() const = 0;

    /// Its plan when it is set off directly; `type` hits its own cell.
    virtual Ref<DestroyPlan> getDefaultDestroyPlan(DestroyerType type);
    /// Its plan when a hit of `type` destroys it in a chain reaction that is being worked out on
    /// `stacks`.
    virtual Ref<DestroyPlan> getDestroyPlan(DestroyerType type,
                                            GameCellOperationsVirtualStackList& stacks);
    /// Its plan after the player moved a piece from the first cell into the second. Without
    /// `progressive` the chain reaction is left out, so that another destroyer can take the plan
    /// into its own.
    virtual Ref<DestroyPlan> getDestroyPlanOnSwap(GameCell& first, GameCell& second,
                                                  bool progressive = true);
    virtual std::optional<DestroyerType> getDestroyerTypeOnSwap(GameCell& first, GameCell& second);
};

}  // namespace match3
