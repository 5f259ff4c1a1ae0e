/*
 * Counts down from the number in the asset as applied destroy plans report what was destroyed. The
 * goal for items counts single targets, while the goal for objects counts at most one per destroy
 * node. The latter also keeps the refill supplied: collecting an object turns one unit of
 * needToGenerate_ into an entry in requests_, which setComponentCreated() removes once the object
 * exists. The goal for objects that take a colour inherits all of this and changes only the finer
 * progress and the choice of helpful cells.
 */
#include "match3/tasks/collection_tasks.h"

#include <algorithm>

#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"

namespace match3 {

// ---- Items ----

CollectItemsTask::CollectItemsTask(const GameTaskAsset& asset, LevelScope& scope)
    : GameTask(asset, scope), item_(parse<GameItemType>(asset.id)) {}

void CollectItemsTask::init() {
    updateProgress(asset().count, asset().count);
    scope().signal<NtfDestroyPlanApplied>().add(this, [this](DestroyPlan* plan) {
        if (!isCompleted()) count(*plan);
    });
}

void CollectItemsTask::count(const DestroyPlan& plan) {
    forEachCountedNode(plan, [this](const DestroyNode& node) {
        for (const DestroyTarget& each : node.destroyTargets) {
            // Where a target has a component, that component decides: it must be destroyed and
            // stand for the colour, and the item isn't looked at. Only without a component does
            // the item itself count.
            const bool collected = each.targetComponent
                                       ? each.targetComponentDestroyed() &&
                                             each.targetComponent->associatedItemType() == item_
                                       : each.targetItem == item_;
            if (!collected) continue;
            updateProgress(progressValue() - 1, progressMaximum());
            if (progress() == 1) complete();
        }
    });
}

bool CollectItemsTask::canCellHelpTask(const GameCell& cell) const {
    return cell.associatedItemType() == item_;
}

// ---- Objects ----

CollectComponentsByCountTask::CollectComponentsByCountTask(const GameTaskAsset& asset,
                                                           LevelScope& scope)
    : BaseCollectingComponentsTask(asset, scope, paramsOf(asset.id).componentType) {}

void CollectComponentsByCountTask::init() {
    updateProgress(asset().count, asset().count);
    scope().signal<NtfDestroyPlanApplied>().add(this, [this](DestroyPlan* plan) {
        if (!isCompleted()) count(*plan);
    });

    constexpr GameComponentTypes madeByPlayer = {GameComponentType::BLENDER,
                                                 GameComponentType::BOMB};
    // For these kinds active_ stays false and needToGenerate_ stays 0, so count() never makes a
    // request.
    if (madeByPlayer.has(collectingType()) || !canComeWithRefill(collectingType())) return;
    const std::span<const GameCell> cells = scope().field().gameCells();
    const auto there = std::count_if(cells.begin(), cells.end(), [this](const GameCell& each) {
        return each.contains(collectingType());
    });
    // A goal of 10 with 4 on the board leaves 6 to ask for. A board that holds 12 gives 0, not -2,
    // and the goal doesn't register.
    needToGenerate_ = std::max(asset().count - static_cast<int>(there), 0);
    active_ = needToGenerate_ > 0;
    if (active_) scope().get<ComponentsCreationByMAGicRequiringManager>().register_(*this);
}

void CollectComponentsByCountTask::onDestroy() {
    if (auto* manager = scope().find<ComponentsCreationByMAGicRequiringManager>()) {
        manager->unregister(*this);
    }
}

bool CollectComponentsByCountTask::isComponentCorrectForCollecting(
    const GameComponent& component) const {
    return collectingType() != GameComponentType::BOMB || component.id() == asset().id;
}

void CollectComponentsByCountTask::count(const DestroyPlan& plan) {
    forEachCountedNode(plan, [this](const DestroyNode& node) {
        const auto collected = [this](const DestroyTarget& each) {
            return each.targetComponentDestroyed() &&
                   each.targetComponent->type() == collectingType() &&
                   isComponentCorrectForCollecting(*each.targetComponent);
        };
        // One object can show up as several targets of a node, so a node takes off one at most.
        if (std::none_of(node.destroyTargets.begin(), node.destroyTargets.end(), collected)) return;
        updateProgress(progressValue() - 1, progressMaximum());
        // With 10 wanted and 4 there at the start, the first 6 collected each bring a request and
        // the last 4 bring none. While active_ is false, nothing is asked for.
        if (active_ && needToGenerate_ > 0) {
            --needToGenerate_;
            request();
        }
        if (progress() == 1) complete();
    });
}

void CollectComponentsByCountTask::request() {
    requests_.add(*make<GameComponentByMAGicCreationHelper>(collectingType(), asset().id));
}

void CollectComponentsByCountTask::setComponentCreated(
    const GameComponentByMAGicCreationHelper& request) {
    requests_.remove(request);
    // An empty list alone isn't the end: while needToGenerate_ is above 0, the next object
    // collected will add another request.
    if (requests_.empty() && needToGenerate_ == 0) active_ = false;
}

double CollectComponentsByCountTask::preciseProgress() const {
    return getPreciseProgress(progressMaximum(), static_cast<int>(progressValue()));
}

bool CollectComponentsByCountTask::canCellHelpTask(const GameCell& cell) const {
    for (const GameCell* each : cell.getAllNeighborCells(true, true)) {
        const GameComponent* found = each->getComponentByComponentType(collectingType());
        if (found) return isComponentCorrectForCollecting(*found);
    }
    return false;
}

void CollectComponentsByCountTask::saveProgress(ProgressWriter& out) const {
    GameTask::saveProgress(out);
    out.write(needToGenerate_);
    out.write(static_cast<int>(requests_.size()));
    out.write(active_);
}

void CollectComponentsByCountTask::loadProgress(ProgressReader& in) {
    GameTask::loadProgress(in);
    needToGenerate_ = in.read();
    // Reads in the order saveProgress() writes. The number of requests is enough to rebuild them,
    // since request() makes them all from the same type and id; clearing first keeps old ones from
    // adding to it.
    requests_.clear();
    for (int wanted = in.read(); wanted > 0; --wanted) request();
    active_ = in.read() != 0;
}

// ---- Objects that take a colour first ----

namespace {

bool isNeutral(const GameComponent& component) {
    return component.params().itemType == GameItemType::NONE;
}

}  // namespace

BaseCollectingComponentsTask::Share CollectTransformingByGameItemComponentsTask::shareOf(
    const GameComponent& component) const {
    // A neutral object needs one hit to take a colour and another to be collected.
    const int hits = isNeutral(component) ? 2 : 1;
    return {.units = hits, .hits = hits};
}

double CollectTransformingByGameItemComponentsTask::preciseProgress() const {
    // The maximum is doubled to match the units of shareOf(): a goal of 5 objects makes 10 hits.
    return getPreciseProgress(2 * progressMaximum(), static_cast<int>(progressValue()), 2);
}

bool CollectTransformingByGameItemComponentsTask::canCellHelpTask(const GameCell& cell) const {
    const GameComponent* top = cell.getTopComponent();
    const GameItemType colour = cell.associatedItemType();
    // The cell needs a colour of its own to pass on, and a component on top mustn't hide it. A
    // neutral neighbour takes any colour, a coloured one only its own.
    if (!isItem(colour) || (top && !top->specification().isAssociatingWithGameItem)) return false;
    return anyNeighbor(cell, [&](const GameCell& next) {
        const GameComponent* found = next.getComponentByComponentType(collectingType());
        return found && (isNeutral(*found) || found->params().itemType == colour);
    });
}

}  // namespace match3
