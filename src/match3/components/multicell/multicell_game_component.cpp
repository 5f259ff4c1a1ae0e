/*
 * Keeps the units of an object that covers several cells in step, and works out and checks which
 * cells those are. The list in a unit's parameters ties them together: it is resolved to cells on
 * first use, its first entry is the base, and a hit on one unit is passed along it to the rest.
 * applyDestroy expects a unit on each listed cell, which is what checkMulticellComponents
 * verifies.
 */
#include "match3/components/multicell/multicell_game_component.h"

#include "match3/destroyer/destroy_plan.h"
#include "match3/field/game_field.h"
#include "utils/text/format.h"

namespace match3 {

const std::vector<GameCell*>& MulticellGameComponent::componentUnitsCells() const {
    if (cells_.empty()) {
        for (const CellPosition& each : params().cells) {
            cells_.push_back(&cell()->gameField().getCell(each.rowIndex, each.columnIndex));
        }
    }
    return cells_;
}

GameComponent* MulticellGameComponent::baseComponentUnit() const {
    return baseCell()->getComponentByComponentType(type());
}

void MulticellGameComponent::applyDestroy(const DestroyNode& node, const DestroyTarget& target) {
    const int levelAfter = target.targetComponentLevelAfterDestroy;
    if (levelAfter == level()) return;
    setLevel(levelAfter);
    // The struck unit passes the same node on, and the others stop here because it names a cell
    // that isn't theirs. On a two by two bush the struck unit makes three calls, and each of those
    // sets the level and returns.
    if (node.cell != cell()) return;
    for (const GameCell* each : componentUnitsCells()) {
        if (each != cell()) each->getComponentByComponentType(type())->applyDestroy(node, target);
    }
}

std::vector<CellPosition> getAllCellsForBaseComponentCell(CellPosition base,
                                                          const GameComponentParams& params) {
    int rows = 1;
    int columns = 1;
    switch (params.componentType) {
        case GameComponentType::BARBARIS:
        case GameComponentType::RADISH:
            rows = columns = 2;
            break;
        case GameComponentType::CHEST:
            rows = columns = 3;
            break;
        case GameComponentType::TOTEM:
            // A level 2 totem takes 2 rows by 4 columns when horizontal and 4 by 2 otherwise.
            rows = columns = params.level;
            (params.layoutType == LayoutType::HORIZONTAL ? columns : rows) *= 2;
            break;
        default:
            break;
    }
    std::vector<CellPosition> cells;
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            cells.push_back({base.rowIndex + row, base.columnIndex + column});
        }
    }
    return cells;
}

void checkMulticellComponents(GameField& field) {
    const auto hasUnit = [&](CellPosition at, const GameComponent& other) {
        if (!field.contains(at.rowIndex, at.columnIndex)) return false;
        const GameComponent* unit =
            field.getCell(at.rowIndex, at.columnIndex).getComponentByComponentType(other.type());
        // The lists are compared in order, so units that agree also share the same base.
        return unit && unit->params().cells == other.params().cells;
    };
    for (const GameCell& cell : field.gameCells()) {
        for (const Ref<GameComponent>& each : cell.components()) {
            if (!each->specification().isMulticell) continue;
            const std::vector<CellPosition>& cells = each->params().cells;
            // A unit whose own cell is missing from its list fails at once, and so does an empty
            // list, which would leave baseCell without a first entry.
            bool whole = std::find(cells.begin(), cells.end(), cell.position()) != cells.end();
            for (CellPosition at : cells) whole = whole && hasUnit(at, *each);
            if (!whole) {
                const auto [row, column] = cell.position();
                throw DataError(
                    format("The %s on cell %s,%s is incomplete", each->id(), row, column));
            }
        }
    }
}

}  // namespace match3
