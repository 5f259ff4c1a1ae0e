/*
 * Makes the units of an object that covers several cells change level together. The unit on the
 * hit cell takes the hit and passes it on to the others; the lists of cells and units are filled
 * on first use and then kept.
 */
#include "model/games/components/multicell/multicell_game_component.h"

#include "model/games/destroyer/destroy_plan.h"
#include "model/games/field/game_field.h"

namespace match3 {

const std::vector<GameCell*>& MulticellGameComponent::componentUnitsCells() {
    if (cells_.empty()) {
        for (const CellPosition& each : params().cells) {
            cells_.push_back(&cell()->gameField().getCell(each.rowIndex, each.columnIndex));
        }
    }
    return cells_;
}

const std::vector<GameComponent*>& MulticellGameComponent::componentUnits() {
    if (units_.empty()) {
        for (const GameCell* each : componentUnitsCells()) {
            units_.push_back(each->getComponentByComponentType(type()));
        }
    }
    return units_;
}

void MulticellGameComponent::applyDestroy(const DestroyNode& node, const DestroyTarget& target) {
    const int levelAfter = target.targetComponentLevelAfterDestroy;
    if (levelAfter == level()) return;
    // Only this unit passes the hit on. With four units it calls three, and each of those returns
    // after its own setLevel(), so the calls can't circle.
    const bool hitHere = node.cell == cell();
    // Gathered before any level changes, so that the lookup by type sees the cells as they were
    // before the hit.
    if (hitHere) componentUnits();
    setLevel(levelAfter);
    if (!hitHere) return;
    for (GameComponent* each : units_) {
        if (each != this) each->applyDestroy(node, target);
    }
}

}  // namespace match3
