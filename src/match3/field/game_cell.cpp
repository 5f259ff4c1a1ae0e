#include "match3/field/game_cell.h"

#include "match3/components/multicell/multicell_game_component.h"
#include "match3/components/portal/portal.h"
#include "match3/destroyer/destroy_plan.h"
#include "match3/field/game_field.h"

namespace match3 {

using enum DirectionType;

GameCell::~GameCell() {
    for (const Ref<GameComponent>& each : components_) each->cell_ = nullptr;
}

// ---- Its place ----

void GameCell::setType(GameCellType type) {
    type_ = type;
    lookAtColour();
}

std::optional<DirectionType> GameCell::getNeighborCellDirection(const GameCell& cell) const {
    for (const Named<DirectionType>& each : Names<DirectionType>::all) {
        if (neighbors_[indexOf(each.value)] == &cell) return each.value;
    }
    return std::nullopt;
}

FixedList<GameCell*, 8> GameCell::getAllNeighborCells(bool onlyGameCells,
                                                      bool onlySwapDirections) const {
    FixedList<GameCell*, 8> cells;
    for (const Named<DirectionType>& each : Names<DirectionType>::all) {
        if (onlySwapDirections && !isSwapDirection(each.value)) break;
        if (GameCell* neighbor = getNeighborCell(each.value, onlyGameCells)) {
            cells.push_back(neighbor);
        }
    }
    return cells;
}

GameCell* GameCell::getDirectionCellByDepth(DirectionType direction, int depth,
                                            bool onlyGameCells) const {
    if (depth < 1) return nullptr;
    GameCell* cell = neighbors_[indexOf(direction)];
    while (--depth > 0 && cell) cell = cell->neighbors_[indexOf(direction)];
    return cell && onlyGameCells && !cell->isGameCell() ? nullptr : cell;
}

bool GameCell::hasAnyGameCellInDirection(DirectionType direction) const {
    const GameCell* cell = this;
    while ((cell = cell->getNeighborCell(direction, false))) {
        if (cell->isGameCell()) return true;
    }
    return false;
}

// ---- Its stack of objects ----

void GameCell::lookAtStack() {
    stack_ = {};
    if (components_.empty()) return lookAtColour();
    for (const Ref<GameComponent>& each : components_) {
        const GameComponentSpecification& rules = each->specification();
        if (rules.isAssociatingWithGameItem) {
            stack_.hasAssociated = true;
            stack_.associatedItemType = each->associatedItemType();
        } else if (!rules.isUnderGameItem && rules.blockingItemForFitting) {
            stack_.itemBlockedForFitting = true;
        }
        if (rules.componentType == GameComponentType::PORTAL) stack_.hasPortal = true;
    }
    const GameComponent& top = *components_.back();
    const GameComponentSpecification& rules = top.specification();
    stack_.itemBlocked = !rules.isUnderGameItem;
    stack_.blockage = rules.isBlockage && top.isCellTied();
    stack_.leavesRoom = rules.isUnderGameItem && !rules.isBlockage;
    lookAtColour();
}

bool GameCell::canHaveItem() const {
    if (!isGameCell()) return false;
    for (const Ref<GameComponent>& each : components_) {
        const GameComponentSpecification& rules = each->specification();
        if (rules.hidingGameItem) return true;
        if (!rules.isUnderGameItem) return false;
    }
    return true;
}

GameComponent* GameCell::getComponentByComponentType(GameComponentType type) const {
    for (const Ref<GameComponent>& each : components_) {
        if (each->type() == type) return each.get();
    }
    return nullptr;
}

bool GameCell::containsMonopolist() const {
    const GameComponent* top = getTopComponent();
    return top && top->specification().isMonopolist;
}

bool GameCell::hasDestroyer() const {
    return std::any_of(components_.begin(), components_.end(),
                       [](const Ref<GameComponent>& each) { return each->asDestroyer(); });
}

GameComponent* GameCell::getDestroyer(bool swappable) const {
    for (size_t i = components_.size(); i > 0; --i) {
        GameComponent& each = *components_[i - 1];
        if (each.asDestroyer()) return each.specification().canSwap == swappable ? &each : nullptr;
    }
    return nullptr;
}

void GameCell::addComponent(Ref<GameComponent> component) {
    insertComponent(std::move(component), static_cast<int>(components_.size()));
}

void GameCell::insertComponent(Ref<GameComponent> component, int index) {
    GameComponent& added = *component;
    const auto place = components_.begin() +
                       std::min<ptrdiff_t>(index, static_cast<ptrdiff_t>(components_.size()));
    components_.insert(place, std::move(component));
    added.cell_ = this;
    lookAtStack();
    field_->componentAdded.dispatch(*this, added);
}

void GameCell::placeComponent(Ref<GameComponent> component) {
    size_t index = components_.size();
    if (component->specification().isUnderGameItem) {
        while (index > 0 && !components_[index - 1]->specification().isUnderGameItem) --index;
    }
    insertComponent(std::move(component), static_cast<int>(index));
}

Ref<GameComponent> GameCell::removeComponent(GameComponent& component) {
    const auto found =
        std::find_if(components_.begin(), components_.end(),
                     [&](const Ref<GameComponent>& each) { return each == &component; });
    if (found == components_.end()) {
        throw Error(
            format("%s:: Попытка удалить непривязанный к данной сущности игровой компонент '%s'.",
                   "match3::GameCell", component.name()));
    }
    Ref<GameComponent> removed = std::move(*found);
    components_.erase(found);
    removed->cell_ = nullptr;
    lookAtStack();
    field_->componentRemoved.dispatch(*this, *removed);
    return removed;
}

// ---- Swaps ----

bool GameCell::canSwap() const {
    if (!isGameCell()) return false;
    if (hasFreeItem()) return true;
    const GameComponent* top = getTopComponent();
    return top && top->specification().canSwap;
}

bool GameCell::canShuffle() const {
    if (!isGameCell()) return false;
    if (hasItem()) return !stack_.itemBlocked;
    const GameComponent* top = getTopComponent();
    return top && top->specification().canSwap && top->specification().canShuffle;
}

bool GameCell::canBeSelected() const {
    if (hasFreeItem()) return true;
    const GameComponent* top = getTopComponent();
    return top && top->specification().canSwap;
}

bool GameCell::canSwapTo(DirectionType direction) const {
    if (!isSwapDirection(direction)) return false;
    const GameCell* other = getNeighborCell(direction);
    return other && (canSwap() || isEmpty()) && (other->canSwap() || other->isEmpty());
}

bool GameCell::canSwapWith(const GameCell& other) const {
    const std::optional<DirectionType> direction = getNeighborCellDirection(other);
    if (!direction || !canSwapTo(*direction)) return false;
    // Each piece is tried in its new place, where the one that it changes places with doesn't
    // count.
    const bool pieces = (hasItem(true) || isEmpty()) && (other.hasItem(true) || other.isEmpty());
    const bool alike = associatedItemType() == other.associatedItemType();
    if (pieces && (wouldFit(other.associatedItemType(), alike ? nullptr : &other) ||
                   other.wouldFit(associatedItemType(), alike ? nullptr : this))) {
        return true;
    }
    const GameComponent* top = getTopComponent();
    if (top && top->canSwapWith(other)) return true;
    top = other.getTopComponent();
    return top && top->canSwapWith(*this);
}

bool GameCell::activatingOnSwapWith(const GameCell& other) const {
    const GameComponent* top = getTopComponent();
    return top && top->activatingOnSwapWith(other);
}

SwapPlan GameCell::swapWith(GameCell& other, bool fullStack) {
    SwapPlan plan = SwapPlan::of(*this, other, fullStack);
    if (plan.cellSwapPlan1.hasItemTarget) {
        setItemType(plan.cellSwapPlan2.itemType);
        other.setItemType(plan.cellSwapPlan1.itemType);
    }
    for (const CellSwapTarget& each : plan.cellSwapPlan1.components) {
        other.addComponent(removeComponent(*each.targetComponent));
    }
    for (const CellSwapTarget& each : plan.cellSwapPlan2.components) {
        addComponent(other.removeComponent(*each.targetComponent));
    }
    return plan;
}

CellSwapPlan GameCell::moveTo(GameCell& target, bool fullStack) {
    CellSwapPlan plan = CellSwapPlan::of(*this, fullStack);
    if (plan.hasItemTarget) {
        setItemType(GameItemType::NONE);
        target.setItemType(plan.itemType);
    }
    for (const CellSwapTarget& each : plan.components) {
        target.addComponent(removeComponent(*each.targetComponent));
    }
    return plan;
}

// ---- Matches ----

void GameCell::getFitNeighborCellsByDirection(DirectionType direction, GameItemType type,
                                              CellRun& run) const {
    if (!isItem(type)) return;
    GameCell* cell = getNeighborCell(direction, false);
    while (cell && cell->matchesAs_ == type && !run.contains(cell)) {
        run.push_back(cell);
        cell = cell->getNeighborCell(direction, false);
    }
}

bool GameCell::wouldFit(GameItemType type, const GameCell* without) const {
    if (!isItem(type)) return false;
    // Every search comes down to this. Colours are random, so it counts instead of branching.
    const auto joins = [&](const GameCell& cell) {
        return int(&cell != without) & int(cell.matchesAs_ == type);
    };
    const auto count = [&](DirectionType direction) {
        const GameCell* first = neighbors_[indexOf(direction)];
        if (!first) return 0;
        const GameCell* second = first->neighbors_[indexOf(direction)];
        return joins(*first) * (1 + (second ? joins(*second) : 0));
    };
    return count(LEFT) + count(RIGHT) >= 2 || count(TOP) + count(BOTTOM) >= 2;
}

CellRun GameCell::getAllNeighborCellsByType(GameItemType type) const {
    CellRun run;
    for (DirectionType each : swapDirections) getFitNeighborCellsByDirection(each, type, run);
    return run;
}

CellRun GameCell::getFitNeighborCells(GameItemType type) const {
    CellRun run;
    if (!isItem(type)) return run;

    // Adds the line through a cell when it is long enough, and leaves the run alone otherwise.
    const auto addLine = [&](const GameCell& through, DirectionType one, DirectionType other) {
        const size_t before = run.size();
        through.getFitNeighborCellsByDirection(one, type, run);
        through.getFitNeighborCellsByDirection(other, type, run);
        if (run.size() - before >= 2) return true;
        run.resize(before);
        return false;
    };
    if (addLine(*this, LEFT, RIGHT)) {
        const size_t length = run.size();
        if (addLine(*this, TOP, BOTTOM)) return run;
        for (size_t i = 0; i < length; ++i) {
            if (addLine(*run[i], TOP, BOTTOM)) break;
        }
    } else if (addLine(*this, TOP, BOTTOM)) {
        const size_t length = run.size();
        for (size_t i = 0; i < length; ++i) {
            if (addLine(*run[i], LEFT, RIGHT)) break;
        }
    }
    return run;
}

// ---- Falls ----

bool GameCell::isUnderBlockage() const {
    const GameCell* cell = this;
    while ((cell = cell->getNeighborCell(TOP))) {
        if (cell->isBlockage()) return true;
    }
    return false;
}

bool GameCell::isAboveBlockage() const {
    const GameCell* cell = this;
    while ((cell = cell->getNeighborCell(BOTTOM))) {
        if (cell->isBlockage()) return true;
    }
    return false;
}

bool GameCell::canMoveTo(DirectionType direction) const {
    const GameComponent* top = getTopComponent();
    return !top || top->isCellTied() || top->canMoveTo(direction);
}

bool GameCell::hasEmptyUnder() const {
    const GameCell* cell = this;
    while ((cell = cell->getNeighborCell(BOTTOM)) && !cell->isBlockage()) {
        if (cell->isEmpty()) return true;
    }
    return false;
}

GameCell* GameCell::getFirstNotEmptyCellAbove() const {
    GameCell* cell = getNeighborCell(TOP);
    while (cell && !cell->isBlockage()) {
        if (!cell->isEmpty()) return cell;
        cell = cell->getNeighborCell(TOP);
    }
    return nullptr;
}

Portal* GameCell::findPortal(PortalType type) const {
    for (const Ref<GameComponent>& each : components_) {
        Portal* portal = each->asPortal();
        if (portal && portal->type() == GameComponentType::PORTAL && portal->portalType() == type) {
            return portal;
        }
    }
    return nullptr;
}

Portal* GameCell::getAppearPortalAbove() const {
    for (const GameCell* cell = this; cell; cell = cell->getNeighborCell(TOP)) {
        if (Portal* portal = cell->getAppearPortal()) return portal;
    }
    return nullptr;
}

Portal* GameCell::getDisappearPortalUnder() const {
    for (const GameCell* cell = this; cell; cell = cell->getNeighborCell(BOTTOM)) {
        if (Portal* portal = cell->getDisappearPortal()) return portal;
    }
    return nullptr;
}

bool GameCell::isUnderGeneratorPortal() const {
    for (const GameCell* cell = this; cell; cell = cell->getNeighborCell(TOP)) {
        if (cell->isGeneratorPortal()) return true;
    }
    return false;
}

bool GameCell::isAboveExitPoint() const {
    for (const GameCell* cell = this; cell; cell = cell->getNeighborCell(BOTTOM)) {
        if (cell->isExitPoint()) return true;
    }
    return false;
}

// ---- Hits ----

void GameCell::applyDestroy(const DestroyNode& node) {
    for (const DestroyTarget& each : node.destroyTargets) applyDestroyTarget(node, each);
}

void GameCell::applyDestroyTarget(const DestroyNode& node, const DestroyTarget& target) {
    if (!target.targetComponent) {
        setItemType(GameItemType::NONE);
        return;
    }
    // A unit of an object that covers several cells finds its own part in each.
    GameComponent* component = target.targetComponent.get();
    if (component->cell() != this) component = getComponentByComponentType(component->type());
    if (!component) return;

    std::vector<GameCell*> otherCells;
    if (MulticellGameComponent* unit = component->asMulticell(); unit && node.cell == this) {
        otherCells = unit->componentUnitsCells();
    }
    component->applyDestroy(node, target);
    if (component->destroyed() && component->specification().removeOnDestroy) {
        removeComponent(*component)->release();
    }
    for (GameCell* each : otherCells) {
        if (each != this) each->applyDestroyTarget(node, target);
    }
}

// ---- The player's choice ----

void GameCell::setSelected(bool selected) {
    if (selected == selected_) return;
    selected_ = selected;
    if (GameComponent* top = getTopComponent()) top->onCellSelected(selected);
    selectionChanged_.dispatch(*this);
}

// ---- Loading and saving ----

void GameCell::updateGameCellFromAsset(const GameCellAsset& asset) {
    release();
    if (asset.type) setType(*asset.type);
    for (const GameComponentParams& each : asset.gameComponents) {
        if (const std::optional<GameComponentParams> hidden = hiddenComponentOf(each)) {
            addComponent(createComponentInstance(field_->scope(), *hidden));
        } else if (each.hiddenObjectType == HiddenObjectType::ITEM) {
            setItemType(each.itemType);
        }
        addComponent(createComponentInstance(field_->scope(), each));
    }
    if (itemType_ == GameItemType::NONE) {
        setItemType(
            asset.itemType.value_or(canHaveItem() ? GameItemType::SOME : GameItemType::NONE));
    }
}

GameCellAsset GameCell::save() const {
    GameCellAsset asset{.type = type_, .itemType = itemType_};
    for (const Ref<GameComponent>& each : components_) {
        const GameComponentParams params = each->save();
        // The grass's own parameters tell what it hides, so that isn't listed by itself.
        if (const std::optional<GameComponentParams> hidden = hiddenComponentOf(params)) {
            if (asset.gameComponents.empty() ||
                asset.gameComponents.back().componentType != hidden->componentType) {
                throw Error(
                    format("%s:: Не найден компонент, который должен был быть спрятан данным "
                           "компонентом.",
                           "match3::GameCell"));
            }
            asset.gameComponents.pop_back();
        }
        asset.gameComponents.push_back(params);
    }
    return asset;
}

void GameCell::release() {
    setItemType(GameItemType::NONE);
    std::vector<Ref<GameComponent>> released = std::move(components_);
    components_.clear();
    lookAtStack();
    for (const Ref<GameComponent>& each : released) {
        each->cell_ = nullptr;
        each->release();
    }
}

}  // namespace match3
