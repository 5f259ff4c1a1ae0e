#pragma once

#include "match3/powerups/powerup.h"

namespace match3 {

class Thunderbolt;

/// Clears one colour: that of the item that it is swapped with or, when something else destroys it,
/// one that it chooses itself. With a thunderbolt it turns the whole colour into thunderbolts,
/// which go off one after another; two blenders clear the board.
class Blender final : public Powerup {
public:
    using Powerup::Powerup;

    DestroyerType destroyerType() const override { return DestroyerType::BLENDER; }
    Ref<DestroyPlan> getDestroyPlan(DestroyerType type,
                                    GameCellOperationsVirtualStackList& stacks) override;
    /// With a thunderbolt, the new thunderbolts stand on the board as soon as the plan is made. Who
    /// only wants to know the plan takes them away again; the plan lists them.
    Ref<DestroyPlan> getDestroyPlanOnSwap(GameCell& first, GameCell& second,
                                          bool progressive = true) override;
    std::optional<DestroyerType> getDestroyerTypeOnSwap(GameCell& first, GameCell& second) override;

protected:
    bool goesOffInExchangeFor(const GameCell& other) const override;

private:
    Ref<DestroyPlan> planForColour(GameItemType colour, DestroyerType type,
                                   GameCellOperationsVirtualStackList& stacks);
    Ref<DestroyPlan> planWithThunderbolt(Thunderbolt& swapped);
    Ref<DestroyPlan> planWithBlender(Powerup& other, GameCell& first, GameCell& second);

    GameItemType chooseColour(GameCellOperationsVirtualStackList& stacks);
    /// Whether its hit reaches the piece on the cell, or what covers it.
    bool canClear(GameCell& cell, GameCellOperationsVirtualStackList& stacks);
    /// The thunderbolts go off one after another, the swapped one first, unless an earlier one sets
    /// them off.
    void fireInTurn(Thunderbolt& first, std::vector<Ref<GameComponent>> waiting,
                    std::vector<IDestroyer*> activated, DestroyPlan& plan,
                    GameCellOperationsVirtualStackList& stacks);
    Ref<GameComponent> placeThunderbolt(GameCell& cell, DestroyPlan& plan,
                                        GameCellOperationsVirtualStackList& stacks);
};

}  // namespace match3
