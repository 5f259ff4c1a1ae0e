#pragma once

#include "match3/powerups/powerup.h"

namespace match3 {

/// Stands for an item of its colour and clears its row or its column when it is matched or hit.
/// When another thunderbolt's line hits it, it clears the line across that one.
class Thunderbolt final : public Powerup {
public:
    using Powerup::Powerup;

    ThunderboltType thunderboltType() const { return params().thunderboltType; }

    DestroyerType destroyerType() const override;
    /// The line that it clears after a hit of that type.
    DestroyerType getDestroyerTypeAfterDestroy(DestroyerType type) const;

    Ref<DestroyPlan> getDefaultDestroyPlan(DestroyerType type) override;
    Ref<DestroyPlan> getDestroyPlan(DestroyerType type,
                                    GameCellOperationsVirtualStackList& stacks) override;
    /// Null in exchange for anything but a powerup.
    Ref<DestroyPlan> getDestroyPlanOnSwap(GameCell& first, GameCell& second,
                                          bool progressive = true) override;
    std::optional<DestroyerType> getDestroyerTypeOnSwap(GameCell& first, GameCell& second) override;

private:
    Ref<DestroyPlan> lineOf(DestroyerType line, DestroyerType type);
};

}  // namespace match3
