#pragma once

#include "match3/powerups/bonus_type.h"

namespace match3 {

class GameCell;
class LevelScope;

/// A booster that the player aims at a cell.
class IPowerupActivator : public virtual Object {
public:
    /// Whether it would destroy anything there.
    virtual bool canApplyToCell(GameCell& cell) = 0;
    virtual void applyToCell(GameCell& cell) = 0;
};

/// The hammer, or the super hammer with its row and column; null for a bonus that isn't aimed.
Ref<IPowerupActivator> createPowerupActivator(IGameBonus& bonus, LevelScope& scope);

}  // namespace match3
