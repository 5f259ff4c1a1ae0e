/*
 * Works out on a copy of one cell what hits and creations would do there, leaving the board's cell
 * as it is. Each apply method updates the copied item, the component list and the pair top_ and
 * topLevel_, so the next call starts from its result. The copies reach one another through the
 * shared list, which is how a hit on a multicell object and its clean-up spread to the other
 * cells.
 */
#include "match3/creators/game_cell_operations_virtual_stack.h"

#include <algorithm>

#include "match3/components/multicell/multicell_game_component.h"
#include "match3/field/game_field.h"

namespace match3 {

GameCellOperationsVirtualStack::GameCellOperationsVirtualStack(
    GameCell& cell, GameCellOperationsVirtualStackList& stacks)
    : cell_(&cell), stacks_(&stacks) {
    reset();
}

// The object flagged isCleanUp is remembered apart, because it may lie below others; of several,
// the last in the list wins.
void GameCellOperationsVirtualStack::reset() {
    itemType_ = cell_->itemType();
    components_.clear();
    cleanUp_ = nullptr;
    for (const Ref<GameComponent>& each : cell_->components()) {
        components_.push_back(each);
        if (each->specification().isCleanUp) cleanUp_ = each.get();
    }
    top_ = nullptr;
    topLevel_ = 0;
    applied_.clear();
}

// ---- What is there now ----

bool GameCellOperationsVirtualStack::itemBlocked() const {
    // The list runs from bottom to top, so its last entry decides.
    return !components_.empty() && !components_.back()->specification().isUnderGameItem;
}

bool GameCellOperationsVirtualStack::isEmpty(bool strict) const {
    if (!cell_->isGameCell() || hasItem()) return false;
    if (components_.empty()) return true;
    return !strict && !itemBlocked() && !components_.back()->specification().isBlockage;
}

GameComponent* GameCellOperationsVirtualStack::getComponentByComponentType(
    GameComponentType type) const {
    for (const Ref<GameComponent>& each : components_) {
        if (each->type() == type) return each.get();
    }
    return nullptr;
}

GameComponent* GameCellOperationsVirtualStack::getCurrentTopComponent() const {
    // An object already met or created wins, even over an item. Otherwise an uncovered item gives
    // null, which sends applyDestroy to its item branch.
    if (top_) return top_;
    const bool itemIsMet = hasItem() && !itemBlocked();
    return itemIsMet ? nullptr : getTopComponent();
}

// ---- Hits ----

bool GameCellOperationsVirtualStack::canApplyDestroy(const DestroyNode& node) const {
    if (hasItem() && !itemBlocked()) return canDestroyItem(node.destroyerType);
    const GameComponent* top = getCurrentTopComponent();
    if (!top || !accepts(*top, node.destroyerType)) return false;
    if (top->specification().isMulticell && wasHitBy(node)) return false;
    const int level = levelOf(*top);
    return top->getLevelAfterDestroy(level, node, stacks_) != level;
}

bool GameCellOperationsVirtualStack::accepts(const GameComponent& top, DestroyerType type) const {
    return top.canBeDestroyedBy(type) &&
           !(destroyingJustNotBlockingForFittingComponents(type) && itemBlockedForFitting());
}

bool GameCellOperationsVirtualStack::itemBlockedForFitting() const {
    const GameComponent* top = getCurrentTopComponent();
    // Only components below the current top count, since the loop stops there. With a floor, a
    // blocking box and a lid on top the answer is true; once the lid is gone the box is the top
    // itself, and the answer is false.
    for (const Ref<GameComponent>& each : components_) {
        if (each == top) return false;
        const GameComponentSpecification& rules = each->specification();
        if (!rules.isUnderGameItem && !rules.isAssociatingWithGameItem &&
            rules.blockingItemForFitting) {
            return true;
        }
    }
    return false;
}

// A hit without a destroyer never counts as a repeat, so a multicell object takes each of those.
bool GameCellOperationsVirtualStack::wasHitBy(const DestroyNode& node) const {
    return node.destroyer &&
           std::any_of(applied_.begin(), applied_.end(),
                       [&](const DestroyNode& each) { return each.destroyer == node.destroyer; });
}

// A hit in the plan doesn't lower the component's own level(); only top_ has a planned one. After
// two hits that each take one level off an object of level 3, this gives 1 while level() still
// says 3.
int GameCellOperationsVirtualStack::levelOf(const GameComponent& component) const {
    return &component == top_ ? topLevel_ : component.level();
}

void GameCellOperationsVirtualStack::meet(GameComponent* component) {
    top_ = component;
    topLevel_ = component ? component->level() : 0;
}

DestroyTarget GameCellOperationsVirtualStack::hit(GameComponent& component,
                                                  const DestroyNode& node) {
    const int before = levelOf(component);
    const int after = component.getLevelAfterDestroy(before, node, stacks_);
    DestroyTarget target = DestroyTarget::ofComponent(component, before, after, node.destroyerType);
    if (&component == top_) topLevel_ = after;
    // Level 0 alone doesn't take an object off the copy: without removeOnDestroy it stays in the
    // list. Otherwise top_ is let go as well, so that the next call finds what lies beneath.
    if (after == 0 && component.specification().removeOnDestroy) {
        if (&component == top_) meet(nullptr);
        const auto found = std::find_if(components_.begin(), components_.end(),
                                        [&](const auto& each) { return each == &component; });
        if (found != components_.end()) {
            components_.erase(static_cast<size_t>(found - components_.begin()));
        }
    }
    return target;
}

DestroyTargets GameCellOperationsVirtualStack::applyDestroy(const DestroyNode& node) {
    DestroyTargets targets;
    GameComponent* top = getCurrentTopComponent();
    if (top) {
        // meet() loads the level from the component, so it runs only for an object not yet met; a
        // second call would undo what earlier hits took.
        if (!top_) meet(top);
        if (accepts(*top, node.destroyerType)) {
            if (MulticellGameComponent* unit = top->asMulticell()) {
                if (wasHitBy(node)) return targets;
                // Only the copy of the cell that was hit passes the hit on. The others get the
                // same node, whose cell isn't theirs, and so don't send it round again.
                if (node.cell == cell_) {
                    for (GameCell* each : unit->componentUnitsCells()) {
                        if (each != cell_) stacks_->get(*each).applyDestroy(node);
                    }
                }
            }
            targets.push_back(hit(*top, node));
            // A powerup that goes off hits what lies under it in its own way.
            IDestroyer* destroyer = top->asDestroyer();
            if (destroyer && targets.back().targetComponentDestroyed()) {
                meet(getCurrentTopComponent());
                const DestroyNode own(*cell_, destroyer->destroyerType());
                if (top_ && top_->canBeDestroyedBy(own.destroyerType)) {
                    targets.push_back(hit(*top_, own));
                }
            }
        }
    } else if (hasItem()) {
        targets.push_back(DestroyTarget::ofItem(itemType_));
        // The item has to go first: while it lies uncovered, getCurrentTopComponent returns null
        // and the floor would miss its hit.
        itemType_ = GameItemType::NONE;
        if (!ignoreDestruction(node.destroyerType)) {
            GameComponent* floor = getCurrentTopComponent();
            if (floor && floor->canBeDestroyedBy(DestroyerType::ITEM)) {
                meet(floor);
                targets.push_back(hit(*floor, DestroyNode(*cell_, DestroyerType::ITEM)));
            }
        }
    }
    // Recorded before the clean-up, whose target gets a record of its own in takeCleaner; the
    // returned list holds both.
    applied_.emplace_back(node).destroyTargets = targets;
    if (cleanUp_ && cleanUp_->isClean(stacks_)) targets.push_back(cleanUp(node));
    return targets;
}

DestroyTarget GameCellOperationsVirtualStack::cleanUp(const DestroyNode& node) {
    GameComponent& component = *cleanUp_;
    const DestroyNode cleaner(*node.cell, DestroyerType::CLEAN_UP_COMPONENTS_CLEANER);
    if (MulticellGameComponent* unit = component.asMulticell()) {
        for (GameCell* each : unit->componentUnitsCells()) {
            GameCellOperationsVirtualStack& other = stacks_->get(*each);
            // What the other cells lose isn't returned here; it stands only in the records of
            // their copies.
            if (each != cell_ && other.cleanUp_) other.takeCleaner(cleaner);
        }
    }
    return takeCleaner(cleaner);
}

DestroyTarget GameCellOperationsVirtualStack::takeCleaner(const DestroyNode& cleaner) {
    GameComponent& component = *cleanUp_;
    // Once cleared, later hits on this copy skip the clean-up, so the object takes the cleaner
    // only once.
    cleanUp_ = nullptr;
    DestroyTarget target = hit(component, cleaner);
    target.destroyerType = std::nullopt;
    applied_.emplace_back(cleaner).destroyTargets.push_back(target);
    return target;
}

// ---- Creations ----

bool GameCellOperationsVirtualStack::canCreateComponent(
    const GameComponentCreationParams& params) const {
    const GameComponentSpecification& rules = specificationOf(params.componentType);
    if (hasItem() && !itemBlocked()) {
        return rules.canHideObject(GameObjectType::ITEM) || rules.hidingGameItem;
    }
    const GameComponent* top = getCurrentTopComponent();
    if (top && top->type() == params.componentType) {
        // With level 1 present and three levels in all, 2 and 3 pass, while 1 and 4 don't.
        return rules.canIncreaseLevel && params.level > levelOf(*top) &&
               params.level <= rules.levelsCount;
    }
    const bool bare = !top || top->specification().isUnderGameItem;
    if (!rules.canHideObjects) return bare && !hasItem();
    if (bare) return rules.canHideObject(GameObjectType::NONE);
    return rules.canHideObject(GameObjectType::COMPONENT) && rules.canHideComponent(top->type());
}

void GameCellOperationsVirtualStack::applyCreationNode(GameComponentCreationNode& node,
                                                       LevelScope& scope) {
    GameComponent* top = getCurrentTopComponent();
    node.newComponent = !top || top->type() != node.creationParams->componentType;
    if (node.newComponent) {
        components_.push_back(createComponentInstance(&scope, *node.creationParams));
        top = components_.back().get();
    }
    node.createdComponent = Ref<GameComponent>(top);
    // Set even when an item is there, so that the next applyDestroy meets this object and starts
    // from the level just planned.
    top_ = top;
    topLevel_ = node.creationParams->level;
}

// ---- The copies of one pass ----

GameCellOperationsVirtualStack* GameCellOperationsVirtualStackList::find(
    const GameCell& cell) const {
    if (numbers_.empty() || numbers_[static_cast<size_t>(cell.index())] == 0) return nullptr;
    return stacks_[numbers_[static_cast<size_t>(cell.index())] - 1u].get();
}

GameCellOperationsVirtualStack& GameCellOperationsVirtualStackList::get(GameCell& cell) {
    if (numbers_.empty()) numbers_.resize(cell.gameField().gameCells().size());
    uint16_t& number = numbers_[static_cast<size_t>(cell.index())];
    if (number == 0) {
        // Each copy has its own allocation, so references to it stay valid while the vector grows;
        // applyDestroy needs that when it calls get() from within a copy. Numbers start at 1, as 0
        // means none: the third copy is stored as 3 and read at index 2.
        stacks_.push_back(std::make_unique<GameCellOperationsVirtualStack>(cell, *this));
        number = static_cast<uint16_t>(stacks_.size());
    }
    return *stacks_[number - 1u];
}

}  // namespace match3
