/*
 * Decides what may leave a cell and moves contents round a cycle of cells. CellSwapPlan::of() only
 * reads the cell and makes the plan; SwapPlan pairs two such plans, and CycledSwapPlan holds one
 * for each of its cells. A cycle takes all its plans before anything moves, so apply() works from
 * that snapshot.
 */
#include "match3/swaper/swap_plan.h"

#include "match3/field/game_cell.h"

namespace match3 {

CellSwapPlan CellSwapPlan::of(GameCell& cell, bool fullStack) {
    CellSwapPlan plan;
    plan.cell = &cell;
    if (!cell.isGameCell()) return plan;

    const auto takeItem = [&](bool covered) {
        plan.hasItemTarget = true;
        plan.itemType = cell.itemType();
        plan.itemBlocked = covered;
    };
    const std::span<const Ref<GameComponent>> stack = cell.components();
    if (cell.hasFreeItem()) takeItem(false);
    if (!fullStack) {
        // A covered item stays, and so does what covers it: the plan is empty and offers no place
        // for an item.
        if (cell.hasItem()) return plan;
        plan.hasItemTarget = true;
        GameComponent* top = cell.getTopComponent();
        if (top && top->specification().canSwap)
            plan.components.push_back({Ref<GameComponent>(top)});
        return plan;
    }

    // From the top down to the first object that is fixed to the cell.
    size_t firstMoving = stack.size();
    while (firstMoving > 0) {
        const GameComponent& each = *stack[firstMoving - 1];
        const bool fixed = !each.specification().canSwap && each.isCellTied();
        const bool floor = each.specification().isUnderGameItem;
        // The item lies above a floor object, so it travels once everything over that floor does.
        // Without a floor it travels if even the lowest object can move. A fixed object met
        // earlier keeps it in place.
        if (!plan.hasItemTarget && (floor || (!fixed && firstMoving == 1))) takeItem(true);
        // For a fixed floor under one movable object, the item has just been taken, the floor
        // stays and the movable object goes.
        if (fixed) break;
        --firstMoving;
    }
    for (size_t i = firstMoving; i < stack.size(); ++i) {
        // Only the topmost object travels uncovered.
        plan.components.push_back({stack[i], i + 1 < stack.size()});
    }
    // A cell without an item can still receive one, even if its objects are fixed.
    if (!plan.hasItemTarget && !cell.hasItem()) plan.hasItemTarget = true;
    return plan;
}

bool CellSwapPlan::isEmpty() const {
    // A plan that only receives counts as empty, whatever hasItemTarget says.
    return !isItem(itemType) && components.empty();
}

bool CellSwapPlan::containsComponent(const GameComponent& component) const {
    for (const CellSwapTarget& each : components) {
        if (each.targetComponent == &component) return true;
    }
    return false;
}

SwapPlan SwapPlan::of(GameCell& first, GameCell& second, bool fullStack) {
    SwapPlan plan{CellSwapPlan::of(first, fullStack), CellSwapPlan::of(second, fullStack)};
    // If only one side gives up its item's place, neither item moves, while the objects in both
    // plans still do.
    if (plan.cellSwapPlan1.hasItemTarget != plan.cellSwapPlan2.hasItemTarget) {
        for (CellSwapPlan* half : {&plan.cellSwapPlan1, &plan.cellSwapPlan2}) {
            half->hasItemTarget = false;
            half->itemType = GameItemType::NONE;
        }
    }
    return plan;
}

const CellSwapPlan& SwapPlan::getCellSwapPlan(const GameCell& cell) const {
    if (cellSwapPlan1.cell == &cell) return cellSwapPlan1;
    if (cellSwapPlan2.cell == &cell) return cellSwapPlan2;
    throw Error("match3::SwapPlan:: Запрошен план обмена между ячейками для некорректной ячейки.");
}

CycledSwapPlan::CycledSwapPlan(std::vector<GameCell*> cells, bool fullStack, bool applyNow)
    : cells_(std::move(cells)) {
    plans_.reserve(cells_.size());
    for (GameCell* each : cells_) plans_.push_back(CellSwapPlan::of(*each, fullStack));
    if (applyNow) apply();
}

bool CycledSwapPlan::isBlocked() const {
    for (const CellSwapPlan& each : plans_) {
        // An empty cell doesn't block the cycle; one whose contents all have to stay does.
        if (!each.cell->isGameCell() || (each.isEmpty() && !each.cell->isEmpty())) return true;
    }
    return false;
}

void CycledSwapPlan::apply() {
    if (applied_) {
        throw Error(
            "model.games.Match3Game.swaper.cycleSwaper.CycledSwapPlan:: Попытка дважды применить "
            "план для циклического перемещения содержимого ячеек поля.");
    }
    applied_ = true;
    // Everything is taken off before anything is put down, so arriving objects never mix with
    // those about to leave. The plans hold references to the objects in between.
    for (const CellSwapPlan& each : plans_) {
        for (const CellSwapTarget& moving : each.components) {
            each.cell->removeComponent(*moving.targetComponent);
        }
    }
    for (size_t i = 0; i < plans_.size(); ++i) {
        // With cells A, B, C the contents go A to B, B to C and C to A. Overwriting an item loses
        // nothing, because its type is already in the plan.
        GameCell& target = *cells_[(i + 1) % cells_.size()];
        if (plans_[i].hasItemTarget) target.setItemType(plans_[i].itemType);
        // The plan lists objects from the bottom, so they keep their order.
        for (const CellSwapTarget& moving : plans_[i].components) {
            target.addComponent(moving.targetComponent);
        }
    }
}

}  // namespace match3
