/*
 * Works out what a hit does to an object that takes its colour from matches, and stores that
 * colour. The level alone doesn't tell the colour, so getLevelAfterDestroy() starts from the
 * object's real state, replays the plan's earlier hits on it and adds the new one. applyDestroy()
 * writes the outcome into the object when the plan is carried out.
 */
#include "match3/components/barriers/transforming_by_game_item_component.h"

#include <algorithm>

#include "match3/creators/game_cell_operations_virtual_stack.h"

namespace match3 {
namespace {

/// What a chameleon or a flower has come to in the plan that is being worked out.
struct Change {
    int level;
    GameItemType colour;
    /// The match that gave it the colour. A match touches it with several cells but counts once.
    const std::vector<GameCell*>* by = nullptr;

    void take(const DestroyNode& hit, GameComponentType type) {
        const bool coloured = isRealItem(colour);
        if (!hit.isBesideMatch()) {
            if (coloured) level = 0;
            return;
        }
        if (coloured && colour == hit.fitCellsItemType && hit.fitCells.get() != by) {
            level = 0;
            return;
        }
        if (coloured && type == GameComponentType::RAINBOW_FLOWER) return;
        // 0 means destroyed, so the count steps over it: a neutral object of level 1 goes to -1,
        // and its next change takes it to -2.
        level = std::min(level, 0) - 1;
        colour = hit.fitCellsItemType;
        by = hit.fitCells.get();
    }
};

}  // namespace

int TransformingByGameItemComponent::getLevelAfterDestroy(
    int before, const DestroyNode& node, const GameCellOperationsVirtualStackList* stacks) const {
    const GameCellOperationsVirtualStack* stack = stacks ? stacks->find(*cell()) : nullptr;
    // With no hits to replay, the unchanged level says that the hit does nothing.
    if (!stack) return before;
    Change change{level(), waitingForGameItem()};
    for (const DestroyNode& earlier : stack->appliedDestroyStack()) {
        if (earlier.containsDestroyTargetForComponent(*this)) change.take(earlier, type());
    }
    change.take(node, type());
    return change.level;
}

void TransformingByGameItemComponent::applyDestroy(const DestroyNode& node,
                                                   const DestroyTarget& target) {
    if (node.isBesideMatch() && !target.targetComponentDestroyed()) {
        // Kept in params_, so that save() and id() carry the colour, too.
        params_.itemType = node.fitCellsItemType;
    }
    GameComponent::applyDestroy(node, target);
}

std::string getIdForItem(GameComponentType type, GameItemType item) {
    return std::string(nameOf(type)).append("_").append(nameOf(item));
}

}  // namespace match3
