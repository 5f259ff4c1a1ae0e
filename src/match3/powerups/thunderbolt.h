#pragma once

#include "match3/powerups/powerup.h"

namespace match3 {

/// Stands for an item of its colour and clears its row or its column when it is matched or hit. A
/// line that it lies on itself makes it fire across.
class Thunderbolt final : public Powerup {
public:
    using Powerup::Powerup;

    ThunderboltType thunderboltType() const { return params().thunderboltType; }

    DestroyerType destroyerType() const override;
    /// The line that it fires after such a hit.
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
