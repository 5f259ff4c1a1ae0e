#pragma once

#include "match3/components/game_component.h"
#include "match3/destroyer/destroyer.h"

namespace match3 {

/// A bomb, thunderbolt or blender: it stands in an item's place, goes off when the player moves it,
/// and when it is destroyed.
class Powerup : public GameComponent, public IDestroyer {
public:
    using GameComponent::GameComponent;

    /// A swap that is legal without a match always sets the powerup off.
    bool canSwapWith(const GameCell& other) const override { return activatingOnSwapWith(other); }
    bool activatingOnSwapWith(const GameCell& other) const override;
    /// Of two powerups that change places either may answer; both make the same plan.
    bool onSwapped(GameCell& first, GameCell& second) override;

    IDestroyer* asDestroyer() override { return this; }

protected:
    /// Whether it goes off in exchange for what the cell holds, besides the objects that its rules
    /// name.
    virtual bool goesOffInExchangeFor(const GameCell&) const { return false; }

    /// What it stands beside after a swap, if that is a powerup, too.
    Powerup* partnerInSwap(GameCell& first, GameCell& second) const;

    /// The final plan of a swap, out of the shape that the powerups on both cells make together.
    /// The piece that one of them changed places with may have made a match, which is cleared
    /// along.
    Ref<DestroyPlan> completeSwapPlan(Ref<DestroyPlan> shape, GameCell& first, GameCell& second);
    /// Marks it as the plan of a swap that moved a piece from the first cell into the second.
    static void markSwap(DestroyPlan& plan, GameCell& first, GameCell& second);
};

}  // namespace match3
