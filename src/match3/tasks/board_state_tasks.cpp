/*
 * Three goals that follow the state of the board and keep a count of what is left. init() sets
 * that count and subscribes to level signals; the handlers pass the new value and the maximum to
 * updateProgress() and call complete() at the end. The first goal rescans the field each time, the
 * second subtracts water that destroy plans create, and the third subtracts arriving travellers
 * and also answers requests for new ones. For the last two, preciseProgress() walks the cells and
 * measures the work still ahead.
 */
#include "match3/tasks/board_state_tasks.h"

#include <algorithm>

#include "match3/components/barriers/water.h"
#include "match3/components/moving_down/moving_down_game_components_counter.h"
#include "match3/components/portal/portal.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"

namespace match3 {

// ---- Clear the board ----

ClearCellsTask::ClearCellsTask(const GameTaskAsset& asset, LevelScope& scope)
    : BaseCollectingComponentsTask(asset, scope, parse<GameComponentType>(asset.id)) {}

void ClearCellsTask::init() {
    scope().signal<NtfGameComponentsCreated>().add(this, [this] { recount(); });
    scope().signal<NtfDestroyPlanApplied>().add(this, [this] { recount(); });
    recount();
}

void ClearCellsTask::recount() {
    if (isCompleted()) return;
    const int now = left();
    // The maximum rises with the count but doesn't fall with it. From 10 objects, clearing 4 gives
    // 6 of 10; if the kind then grows to 12, both numbers become 12.
    updateProgress(now, std::max<double>(now, progressMaximum()));
    if (progress() == 1) complete();
}

int ClearCellsTask::left() const {
    int sum = 0;
    for (const GameCell& cell : scope().field().gameCells()) {
        const GameComponent* found = cell.getComponentByComponentType(collectingType());
        if (found) sum += shareOf(*found).units;
    }
    return sum;
}

BaseCollectingComponentsTask::Share ClearCellsTask::shareOf(const GameComponent& component) const {
    // Of an object that spans several cells its base counts.
    const std::vector<CellPosition>& cells = component.params().cells;
    // A component that lists no cells counts by itself, otherwise only at the first listed
    // position. An object of level 3 over four cells adds 3 in all with byLevel and 1 without.
    const bool counts = cells.empty() || cells.front() == component.cell()->position();
    return {.units = !counts           ? 0
                     : asset().byLevel ? component.level()
                                       : 1,
            .hits = weightOf(component)};
}

double ClearCellsTask::preciseProgress() const {
    return getPreciseProgress(progressMaximum(), 0);
}

bool ClearCellsTask::canCellHelpTask(const GameCell& cell) const {
    const auto holdsOne = [this](const GameCell& each) { return each.contains(collectingType()); };
    if (specificationOf(collectingType()).canBeDestroyedBy(DestroyerType::NEIGHBOR_FITT)) {
        return anyNeighbor(cell, holdsOne);
    }
    return holdsOne(cell);
}

// ---- Water ----

void FillGameFieldWithWaterTask::init() {
    const int dry = scope().get<WaterManager>().canCreateWaterCellsCount();
    updateProgress(dry, dry);
    scope().signal<NtfDestroyPlanApplied>().add(this, [this](DestroyPlan* plan) {
        if (!isCompleted() && !ignoreDestruction(plan->destroyerType)) count(*plan);
    });
}

void FillGameFieldWithWaterTask::count(const DestroyPlan& plan) {
    for (const DestroyWave& wave : plan.waves) {
        for (const auto& created : wave.componentCreationPlan.getAllCreatedComponents()) {
            if (created.componentType != GameComponentType::WATER) continue;
            updateProgress(progressValue() - 1, progressMaximum());
            if (progress() == 1) complete();
        }
    }
}

double FillGameFieldWithWaterTask::preciseProgress() const {
    if (progress() == 1) return 1;
    // Measured in hits, not cells. With a maximum of 10, one free dry cell and one blocked cell
    // that needs 3 hits, remaining is 4 and total is 12, which gives 8 / 12.
    double total = progressMaximum();
    double remaining = 0;
    for (const GameCell& cell : scope().field().gameCells()) {
        if (cell.contains(GameComponentType::WATER) || !WaterManager::canCreateWaterInCell(cell)) {
            continue;
        }
        if (!WaterManager::isCellBlockedForCreatingWater(cell)) {
            ++remaining;
            continue;
        }
        int hits = cell.hasItem() ? 1 : 0;
        const GameComponent* below = nullptr;
        for (const Ref<GameComponent>& each : cell.components()) {
            if (each->specification().functional) continue;
            const IDestroyer* powerup = each->asDestroyer();
            // A powerup adds hits only if it can destroy the component before it in the list, and
            // then one less than its weight: weight 2 adds 1, weight 1 adds nothing.
            if (!powerup) {
                hits += weightOf(*each);
            } else if (below && below->canBeDestroyedBy(powerup->destroyerType())) {
                hits += weightOf(*each) - 1;
            }
            below = each.get();
        }
        remaining += hits;
        // The maximum already has one for this cell, so only further hits widen the total. A cell
        // with no hits must not shrink it.
        total += std::max(hits - 1, 0);
    }
    return total > 0 ? (total - remaining) / total : 0;
}

bool FillGameFieldWithWaterTask::canCellHelpTask(const GameCell& cell) const {
    return WaterManager::canCreateWaterInCell(cell);
}

// ---- Snails and caterpillars ----

namespace {

/// The next cell on the way up or down, through portals and across holes.
const GameCell* nextOnWay(const GameCell& cell, DirectionType way) {
    // Going up, the way leaves through an appear portal; going down, through a disappear portal.
    // The opposite kind is passed like a plain cell.
    const Portal* portal =
        way == DirectionType::TOP ? cell.getAppearPortal() : cell.getDisappearPortal();
    return portal ? portal->satellite()->cell() : cell.getNeighborCell(way, false);
}

/// How many cells lie that way, holes not counted. Portals may lead in a circle, which ends the
/// count.
int cellsOnWay(const GameCell& from, DirectionType way) {
    int count = 0;
    // A way without a circle can't have more steps than the field has cells, so this limit cuts no
    // real path short. `from` isn't counted: the bottom of an unbroken column of 9 gives 8.
    size_t steps = from.gameField().gameCells().size();
    for (const GameCell* cell = nextOnWay(from, way); cell && steps > 0; --steps) {
        if (cell->isGameCell()) ++count;
        cell = nextOnWay(*cell, way);
    }
    return count;
}

bool holdsTraveller(const GameCell& cell) {
    return cell.contains(GameComponentType::SNAIL) || cell.contains(GameComponentType::CATERPILLAR);
}

}  // namespace

MovingDownComponentsTask::MovingDownComponentsTask(const GameTaskAsset& asset, LevelScope& scope)
    : GameTask(asset, scope), travellers_(paramsOf(asset.id).componentType) {}

void MovingDownComponentsTask::init() {
    GameField& field = scope().field();
    for (const GameCell& cell : field.gameCells()) {
        if (cell.contains(travellers_)) ++generated_;
        if (cell.rowIndex() < field.rowCount() - 1 || cell.isDisappearPortal()) continue;
        // The path is counted in moves. Below a hole the walk also counts the lowest game cell,
        // where the path ends, so one comes off: a hole with 8 cells above it gives 7.
        const int path = cellsOnWay(cell, DirectionType::TOP) - (cell.isGameCell() ? 0 : 1);
        longestPath_ = std::max(longestPath_, path);
    }
    scope().get<MovingDownGameComponentsCounter>().setActive(true);
    scope().signal<NtfMovingDownGameComponentComplete>().add(
        this, [this](GameComponent* component, DestroyPlan*) { arrived(*component); });
    scope().signal<NtfMovingDownGameComponentGenerateNext>().add(
        this, [this](GameComponentType type, bool counted) { generateNext(type, counted); });
    updateProgress(asset().count, asset().count);
}

void MovingDownComponentsTask::generateNext(GameComponentType type, bool counted) {
    if (type != travellers_) return;
    // Stopped only after the type check, so that a goal for the other kind still gets its
    // requests. A request refused by the limit below is used up as well.
    scope().signal<NtfMovingDownGameComponentGenerateNext>().stopPropagation();
    // One that replaces a caterpillar which flew away doesn't count.
    if (counted && generated_ >= asset().count) return;
    if (counted) ++generated_;
    scope().signal<NtfMovingDownGameComponentCreate>().dispatch(type);
}

void MovingDownComponentsTask::arrived(const GameComponent& component) {
    if (component.type() != travellers_) return;
    scope().signal<NtfMovingDownGameComponentComplete>().stopPropagation();
    updateProgress(progressValue() - 1, progressMaximum());
    if (progressValue() != 0) return;
    // Further snails or caterpillars may still be on their way.
    scope().get<MovingDownGameComponentsCounter>().activateIfNeed();
    complete();
}

double MovingDownComponentsTask::preciseProgress() const {
    if (longestPath_ <= 0 || progressMaximum() <= 0) return progress();
    // With a count of 3 and a longest path of 8, the whole is 24 moves. If 2 were generated, one
    // has arrived and the other has 2 cells to go, the share is (16 - 2) / 24.
    double remaining = 0;
    for (const GameCell& cell : scope().field().gameCells()) {
        if (cell.contains(travellers_)) remaining += cellsOnWay(cell, DirectionType::BOTTOM);
    }
    // The way that all travellers have covered together, as a share of the whole.
    return (generated_ * longestPath_ - remaining) / (progressMaximum() * longestPath_);
}

bool MovingDownComponentsTask::canCellHelpTask(const GameCell& cell) const {
    if (cell.isExitPoint() || cell.isGameComponentGeneratorPoint()) return true;
    size_t steps = cell.gameField().gameCells().size();
    const GameCell* above = cell.getNeighborCell(DirectionType::TOP);
    // Follows portals but ends at a hole. The step limit serves the same purpose as in
    // cellsOnWay().
    while (above && above->isGameCell() && steps-- > 0) {
        if (holdsTraveller(*above)) return true;
        above = nextOnWay(*above, DirectionType::TOP);
    }
    return false;
}

void MovingDownComponentsTask::saveProgress(ProgressWriter& out) const {
    GameTask::saveProgress(out);
    out.write(generated_);
}

void MovingDownComponentsTask::loadProgress(ProgressReader& in) {
    GameTask::loadProgress(in);
    generated_ = in.read();
}

}  // namespace match3
