/*
 * Goals about creatures and chests, each with its own source for what is left. Seeds are counted
 * again on the field, ladybugs through their manager and chests from a list of references kept
 * since init(), while rabbits are subtracted as destroy plans uncover them and the frog's goal
 * waits for a single signal. init() must run first, because it sets the maximum that later updates
 * pass on unchanged. For chests and the frog, preciseProgress() also takes account of partial
 * work, such as a damaged chest or a blocked trail.
 */
#include "match3/tasks/creature_tasks.h"

#include <algorithm>

#include "match3/components/barriers/ladybug.h"
#include "match3/components/barriers/rabbit_in_bushes.h"
#include "match3/components/multicell/multicell_game_component.h"
#include "match3/components/trails/frog_trail.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"

namespace match3 {

// ---- Seeds ----

void CollectAllSeedsTask::init() {
    scope().signal<NtfGameComponentsCreated>().add(this, [this] { recount(); });
    scope().signal<NtfDestroyPlanApplied>().add(this, [this] { recount(); });
    // This fixes the maximum at the seeds present now; recount() changes only the value.
    updateProgress(left(), left());
}

bool CollectAllSeedsTask::isComponentCorrectForCollecting(const GameComponent& component) const {
    // Ground without a seed doesn't count: of 20 ground cells with 3 seeds, the goal sees 3.
    return component.params().hiddenObjectType == HiddenObjectType::SEED;
}

int CollectAllSeedsTask::left() const {
    const std::span<const GameCell> cells = scope().field().gameCells();
    return static_cast<int>(std::count_if(cells.begin(), cells.end(), [this](const GameCell& cell) {
        const GameComponent* ground = cell.getComponentByComponentType(GameComponentType::GROUND);
        return ground && isComponentCorrectForCollecting(*ground);
    }));
}

void CollectAllSeedsTask::recount() {
    updateProgress(left(), progressMaximum());
    if (progress() == 1) complete();
}

double CollectAllSeedsTask::preciseProgress() const {
    return getPreciseProgress(progressMaximum(), 0);
}

bool CollectAllSeedsTask::canCellHelpTask(const GameCell& cell) const {
    return anyNeighbor(cell, [this](const GameCell& next) {
        const GameComponent* ground = next.getComponentByComponentType(GameComponentType::GROUND);
        return ground && isComponentCorrectForCollecting(*ground);
    });
}

// ---- Rabbits ----

void CollectAllRabbitInBushesTask::init() {
    updateProgress(asset().count, asset().count);
    hideMissingRabbits();
    scope().signal<NtfDestroyPlanApplied>().add(this, [this](DestroyPlan* plan) {
        if (!isCompleted()) count(*plan);
    });
}

bool CollectAllRabbitInBushesTask::isComponentCorrectForCollecting(
    const GameComponent& component) const {
    return component.params().hasHiddenRabbit;
}

void CollectAllRabbitInBushesTask::hideMissingRabbits() {
    const std::span<const GameCell> cells = scope().field().gameCells();
    const auto hidden = std::count_if(cells.begin(), cells.end(), [this](const GameCell& cell) {
        const GameComponent* bush = cell.getComponentByComponentType(collectingType());
        return bush && isComponentCorrectForCollecting(*bush);
    });
    // With 5 rabbits wanted and 2 already hidden by the level file, the manager is asked to hide 3
    // more, so that the goal can be reached.
    scope().get<RabbitBushesManager>().addAndHideRabbitsInStartGame(asset().count -
                                                                    static_cast<int>(hidden));
}

void CollectAllRabbitInBushesTask::count(const DestroyPlan& plan) {
    forEachCountedNode(plan, [this](const DestroyNode& node) {
        const auto found = [this](const DestroyTarget& each) {
            return each.targetComponentDestroyed() &&
                   each.targetComponent->type() == collectingType() &&
                   isComponentCorrectForCollecting(*each.targetComponent);
        };
        // A node takes off one rabbit at most, even if several of its targets match.
        if (std::none_of(node.destroyTargets.begin(), node.destroyTargets.end(), found)) return;
        updateProgress(progressValue() - 1, progressMaximum());
        if (progress() == 1) complete();
    });
}

double CollectAllRabbitInBushesTask::preciseProgress() const {
    return getPreciseProgress(progressMaximum(), 0);
}

bool CollectAllRabbitInBushesTask::canCellHelpTask(const GameCell& cell) const {
    const GameComponent* top = cell.getTopComponent();
    // The cell must have an item to play, and a component on top rules it out unless that
    // component goes with an item. Only then do the bushes beside it matter.
    if (!cell.hasItem(true) || (top && !top->specification().isAssociatingWithGameItem)) {
        return false;
    }
    return anyNeighbor(cell, [this](const GameCell& next) {
        const GameComponent* bush = next.getComponentByComponentType(collectingType());
        return bush && isComponentCorrectForCollecting(*bush);
    });
}

// ---- Chests ----

void OpenAllChestsTask::init() {
    findChests();
    const auto closed = std::count_if(chests_.begin(), chests_.end(),
                                      [](const auto& each) { return !each->destroyed(); });
    updateProgress(static_cast<double>(closed), static_cast<double>(closed));
    scope().signal<NtfDestroyPlanApplied>().add(this, [this] { recount(); });
}

void OpenAllChestsTask::findChests() {
    chests_.clear();
    for (const GameCell& cell : scope().field().gameCells()) {
        GameComponent* chest = cell.getComponentByComponentType(GameComponentType::CHEST);
        // A chest spans several cells and is found in each of them. Taking it only at its base
        // cell lists it once.
        if (chest && chest->asMulticell()->baseCell() == &cell) chests_.emplace_back(chest);
    }
}

void OpenAllChestsTask::recount() {
    // Asks the chests kept in the list, not the board, so one that has left its cell can still
    // report that it is destroyed.
    const auto closed = std::count_if(chests_.begin(), chests_.end(),
                                      [](const auto& each) { return !each->destroyed(); });
    updateProgress(static_cast<double>(closed), progressMaximum());
    if (progress() == 1) complete();
}

double OpenAllChestsTask::preciseProgress() const {
    if (progress() == 1 || chests_.empty()) return progress();
    // Each chest counts by the part of its stages still standing. With two chests of 3 stages, one
    // at level 3 and one at level 1, standing is 1 + 1/3 and the progress is about 0.33. The cast
    // matters: in whole numbers 1 / 3 would be 0.
    double standing = 0;
    for (const Ref<GameComponent>& each : chests_) {
        standing += static_cast<double>(each->level()) / each->destroyStagesCount();
    }
    return (progressMaximum() - standing) / progressMaximum();
}

bool OpenAllChestsTask::canCellHelpTask(const GameCell& cell) const {
    const auto around = cell.getAllNeighborCells(true);
    return std::any_of(around.begin(), around.end(), [](const GameCell* next) {
        const GameComponent* chest = next->getComponentByComponentType(GameComponentType::CHEST);
        return chest && !chest->destroyed();
    });
}

bool OpenAllChestsTask::needPowerupAlert() const {
    // One chest at level 1 is enough, provided the general condition for an alert holds too.
    return GameTask::needPowerupAlert() &&
           std::any_of(chests_.begin(), chests_.end(),
                       [](const Ref<GameComponent>& each) { return each->level() == 1; });
}

void OpenAllChestsTask::loadProgress(ProgressReader& in) {
    GameTask::loadProgress(in);
    // The list isn't saved, so it is built again from the board. Chests opened earlier may be
    // absent from it without harm to the count, as recount() looks only for closed ones.
    findChests();
}

// ---- Ladybugs ----

void CollectAllLadybugsTask::init() {
    updateProgress(asleep(), asleep());
    scope().signal<NtfDestroyPlanApplied>().add(this, [this] { recount(); });
}

int CollectAllLadybugsTask::asleep() const {
    // Ladybugs must be registered before init() runs, since it takes the maximum from this count.
    const auto& ladybugs = scope().get<LadybugsManager>().registeredLadybugs();
    return static_cast<int>(
        std::count_if(ladybugs.begin(), ladybugs.end(),
                      [](const Ref<Ladybug>& each) { return !each->activated(); }));
}

void CollectAllLadybugsTask::recount() {
    updateProgress(asleep(), progressMaximum());
    if (progress() == 1) complete();
}

bool CollectAllLadybugsTask::canCellHelpTask(const GameCell& cell) const {
    return anyNeighbor(cell, [](const GameCell& next) {
        const GameComponent* found = next.getComponentByComponentType(GameComponentType::LADYBUG);
        // The cast relies on the lookup above, which asked for the type LADYBUG.
        return found && !static_cast<const Ladybug*>(found)->activated();
    });
}

// ---- The frog ----

void CompleteFrogTrailTask::init() {
    updateProgress(1, 1);
    scope().signal<NtfFrogTrailCompleted>().add(this, [this] {
        updateProgress(0, 1);
        complete();
    });
}

double CompleteFrogTrailTask::preciseProgress() const {
    const GameObjectTrail* trail = scope().get<FrogTrailManager>().frogTrail();
    // Without a trail there is nothing to measure, so the plain progress stands in.
    if (progress() == 1 || !trail) return progress();
    const std::vector<GameCell*> ahead = scope().get<FrogTrailManager>().getTrailCellsNeedMoveOn();
    // Jumps lie between the parts of the trail, hence one less than the parts. With 9 parts, 3
    // cells ahead and a blocker of weight 2 on one of them, total is 8 + 2 and remaining is 3 + 2,
    // which gives 0.5. Once the blocker is gone, it is 5 / 8.
    double total = static_cast<double>(trail->trailParts().size()) - 1;
    double remaining = static_cast<double>(ahead.size());
    for (const GameCell* cell : ahead) {
        for (const Ref<GameComponent>& each : cell->components()) {
            if (!each->canBeDestroyedBy(DestroyerType::FROG)) continue;
            total += weightOf(*each);
            remaining += weightOf(*each);
        }
    }
    // A trail of a single part has no jumps and would divide by zero.
    return total > 0 ? (total - remaining) / total : 0;
}

bool CompleteFrogTrailTask::canCellHelpTask(const GameCell& cell) const {
    return cell.contains(GameComponentType::FROG_FOOD) ||
           scope().get<FrogTrailManager>().isCellFrogNeedMoveOn(cell);
}

bool CompleteFrogTrailTask::needPowerupAlert() const {
    // One cell left to move on means one jump.
    return GameTask::needPowerupAlert() &&
           scope().get<FrogTrailManager>().getTrailCellsNeedMoveOn().size() == 1;
}

}  // namespace match3
