#pragma once

#include "match3/components/game_component.h"

namespace match3 {

class GameField;

/// One unit of an object that covers several cells, such as a chest. Each covered cell holds a unit
/// of its own; a hit on any of them counts for the whole object.
class MulticellGameComponent : public GameComponent {
public:
    using GameComponent::GameComponent;

    /// The covered cells, the base first.
    const std::vector<GameCell*>& componentUnitsCells() const;
    GameCell* baseCell() const { return componentUnitsCells().front(); }
    /// The unit that stands for the whole object. Null once the object has left the board.
    GameComponent* baseComponentUnit() const;

    void applyDestroy(const DestroyNode& node, const DestroyTarget& target) override;
    MulticellGameComponent* asMulticell() override { return this; }

private:
    /// Found when they are first needed; the objects never move.
    mutable std::vector<GameCell*> cells_;
};

using IMulticellGameComponent = MulticellGameComponent;

/// The cells that an object covers when its top left one is `base`, row by row.
std::vector<CellPosition> getAllCellsForBaseComponentCell(CellPosition base,
                                                          const GameComponentParams& params);

/// A level file must give each covered cell its unit, and all units the same cells. Anything else
/// is an error.
void checkMulticellComponents(GameField& field);

}  // namespace match3
