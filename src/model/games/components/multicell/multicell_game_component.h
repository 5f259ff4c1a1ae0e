#pragma once

#include "model/games/components/game_component.h"

namespace match3 {

/// One unit of an object that covers several cells, such as a chest. Each covered cell holds a unit
/// of its own; a hit on any of them counts for the whole object.
class MulticellGameComponent : public GameComponent {
public:
    using GameComponent::GameComponent;

    /// The covered cells and the units on them, in the same order.
    const std::vector<GameCell*>& componentUnitsCells();
    const std::vector<GameComponent*>& componentUnits();
    GameCell* baseCell() { return componentUnitsCells().front(); }
    GameComponent* baseComponentUnit() { return componentUnits().front(); }

    void applyDestroy(const DestroyNode& node, const DestroyTarget& target) override;
    MulticellGameComponent* asMulticell() override { return this; }

private:
    // Found when they are first needed; the objects never move.
    std::vector<GameCell*> cells_;
    std::vector<GameComponent*> units_;
};

using IMulticellGameComponent = MulticellGameComponent;

}  // namespace match3
