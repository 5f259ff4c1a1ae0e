/*
 * Holds the default behaviour of board objects, driven by the specification of their kind. The
 * present level is kept apart from the parameters that the object was made from; save() joins the
 * two again, and id() is built from that.
 */
#include "match3/components/game_component.h"

#include "match3/destroyer/destroy_plan.h"
#include "match3/field/game_cell.h"
#include "match3/level/level_scope.h"
#include "match3/notify/match3_signals.h"

namespace match3 {

// The specification is set before the level and the tie to the cell, which read it, so the order
// of the fields in the class matters.
GameComponent::GameComponent(const GameComponentParams& params, LevelScope* scope)
    : params_(params),
      specification_(&specificationOf(params.componentType)),
      scope_(scope),
      level_(specification_->hasDestroyStagesCount ? params.destroyStageInitialValue
                                                   : params.level),
      cellTied_(specification_->isCellTied) {}

std::string GameComponent::id() const {
    return idOf(save());
}

GameComponentParams GameComponent::save() const {
    GameComponentParams now = params_;
    (specification_->hasDestroyStagesCount ? now.destroyStageInitialValue : now.level) = level_;
    return now;
}

void GameComponent::setDestroyStagesCount(int count) {
    params_.destroyStagesCount = count;
    params_.destroyStageInitialValue = count;
    if (specification_->hasDestroyStagesCount) level_ = count;
}

bool GameComponent::canSwapWith(const GameCell& other) const {
    // Needs a cell: the object must be on the board when this is asked.
    if (!specification_->canSwapForMatch || !cell_->isTopComponent(*this)) return false;
    const GameComponent* top = other.getTopComponent();
    if (top && specification_->canSwapWithComponents(top->type())) return true;
    const bool freeItem = other.hasItem(true) &&
                          (!other.itemBlocked() || top->specification().isAssociatingWithGameItem);
    // Without a rule for the top object, the swap has to bring a colour that fits at this cell.
    return freeItem && cell_->wouldFit(other.associatedItemType(), &other);
}

bool GameComponent::activatingOnSwapWith(const GameCell&) const {
    return false;
}

bool GameComponent::onSwapped(GameCell&, GameCell&) {
    return false;
}

int GameComponent::getLevelAfterDestroy(int level, const DestroyNode& node,
                                        const GameCellOperationsVirtualStackList*) const {
    // The default looks at the type of destroyer alone, not at the other cells.
    return specification_->getLevelAfterDestroy(level, node.destroyerType);
}

void GameComponent::applyDestroy(const DestroyNode&, const DestroyTarget& target) {
    // Takes the level from the plan instead of working it out again, so that the board ends up as
    // planned.
    level_ = target.targetComponentLevelAfterDestroy;
}

void GameComponent::setCellTied(bool tied) {
    cellTied_ = tied;
    // Off the board there is no cell to tell.
    if (cell_) cell_->componentChanged();
}

void GameComponent::activated(GameComponentActivatorType how) {
    // Needs a scope, so it can't be called for an object on the editor's own board.
    scope_->signal<NtfGameComponentActivated>().dispatch(this, how);
}

}  // namespace match3
