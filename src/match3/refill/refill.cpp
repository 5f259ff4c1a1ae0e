/*
 * Works out a refill by changing the board itself and writing down each change as a spark. run()
 * builds steps until one adds no spark or the holes are found to go round in a ring of portals.
 * Within a step, finished objects leave first; then the rows are scanned and each empty cell looks
 * for a source in a fixed order: generator, portal, the cell above, a diagonal neighbour. filled_
 * keeps an object from moving twice in a step. Only after the last step may some new items be
 * turned into board objects. The record is moved out at the end, so one Refill serves one run.
 */
#include "match3/refill/refill.h"

#include <algorithm>
#include <bit>

#include "match3/components/moving_down/moving_down_game_components_counter.h"
#include "match3/components/portal/portal.h"
#include "match3/field/match3_game_field.h"
#include "match3/generators/probabilities_generator.h"
#include "match3/level/level_scope.h"
#include "platform/core/missing.h"

namespace match3 {
namespace {

using enum DirectionType;

/// Whether something will come out of the exit that belongs to this entry.
bool hasPortalObjectToDrop(const Portal& entry) {
    const GameCell& cell = *entry.cell();
    if (cell.isBlockage()) return false;
    return !cell.isEmpty() || cell.getFirstNotEmptyCellAbove() ||
           (cell.isUnderGeneratorPortal() && !cell.isUnderBlockage());
}

/// Whether there is room behind an exit, or behind the next portal further down.
bool needObjectDropFromPortal(const Portal& exit) {
    // Coming back to an exit already visited means that no room was found in the whole ring, and
    // the answer is false.
    SmallList<const Portal*, 4> seen;  // portals can be linked in a ring
    const Portal* current = &exit;
    while (std::find(seen.begin(), seen.end(), current) == seen.end()) {
        const GameCell& cell = *current->cell();
        if (cell.isBlockage()) return false;
        if (cell.isEmpty() || cell.hasEmptyUnder()) return true;
        const Portal* next = cell.getDisappearPortalUnder();
        if (!next) return false;
        seen.push_back(current);
        current = next->satellite();
    }
    return false;
}

/// Whether a portal or a generator will fill the cell from above.
bool isFedFromAbove(const GameCell& cell) {
    const Portal* exit = cell.getAppearPortalAbove();
    if (!exit && !cell.isUnderGeneratorPortal()) return false;
    // An exit above takes precedence over a generator: the cell then counts as fed only if the
    // entry has something to send. Without an exit the generator is enough.
    return !cell.isUnderBlockage() && (!exit || hasPortalObjectToDrop(*exit->satellite()));
}

}  // namespace

Refill::Refill(LevelScope& scope)
    : scope_(scope),
      cells_(scope.field().gameCells()),
      requests_(scope.get<ComponentsCreationByMAGicRequiringManager>()) {}

MAGic Refill::run() {
    magic_.sparks_.reserve(cells_.size());
    magic_.stepEnds_.reserve(maxBoardSide);
    while (createNextStep()) {
        if (!goesRound()) continue;
        MissingContent::report("exit", "from the ring of portals in level " + scope_.asset().id);
        break;
    }
    // A refill in which nothing happened draws no new probabilities and creates no objects.
    if (magic_.stepCount() > 0) {
        scope_.get<ProbabilitiesGenerator>().generateNext();
        checkComponentsToGenerate();
    }
    return std::move(magic_);
}

bool Refill::createNextStep() {
    // Must be set before the first spark of the step, since both indexInStep and the test for an
    // empty step count from here.
    firstSparkOfStep_ = magic_.sparks_.size();
    filled_.reset();
    // Comes before the scan, so that a cell emptied here can be filled in the same step.
    letMovingDownLeave();
    // filled_ is kept between the passes, so another pass lets nothing move a second time. It also
    // bounds the loop: a pass is repeated only after a cell was filled, and a filled cell can't be
    // emptied again in this step.
    do {
        repeat_ = false;
        createStepSparks();
    } while (repeat_);
    if (magic_.sparks_.size() == firstSparkOfStep_) return false;
    magic_.stepEnds_.push_back(magic_.sparks_.size());
    return true;
}

/// Where portals are linked in a ring that no item enters, things would go round for ever: the
/// holes come back to where they have been before.
bool Refill::goesRound() {
    const GameField& field = scope_.field();
    // Whatever only falls has arrived by then.
    if (++stepsWithoutArrival_ < static_cast<size_t>(field.rowCount() + field.columnCount())) {
        return false;
    }
    CellSet holes;
    for (size_t i = 0; i < cells_.size(); ++i) holes[i] = cells_[i].isEmpty();
    // The stored set is empty after an arrival, so a full board would match it; any() rules that
    // out.
    if (holes.any() && holes == holesBefore_) return true;
    // The set is stored after the comparison, or it would match itself. Storing it at powers of
    // two finds a ring of any length in the end: holes stored at 32 are compared up to step 64,
    // which catches periods up to 32, and those stored at 64 catch periods up to 64.
    if (std::has_single_bit(stepsWithoutArrival_)) holesBefore_ = holes;
    return false;
}

void Refill::letMovingDownLeave() {
    auto& counter = scope_.get<MovingDownGameComponentsCounter>();
    if (!counter.active()) return;
    for (const Ref<DestroyPlan>& plan : counter.getComponentsMovingDownCompletedDestroyPlans()) {
        for (const DestroyWave& wave : plan->waves) {
            for (const DestroyNode& node : wave.nodes) {
                addSpark(*node.cell, *node.cell, MAGicSparkActionType::DESTROY).destroyPlan = plan;
                node.cell->applyDestroy(node);
            }
        }
    }
}

void Refill::createStepSparks() {
    // Upwards, so that a whole column above a hole moves in one step.
    const size_t width = static_cast<size_t>(scope_.field().columnCount());
    // On a board of 3 by 3 the ranges are 6 to 8, 3 to 5, 0 to 2. If cell 7 takes from cell 4,
    // then 4 is already empty when its row is scanned and takes from 1. The cell count must be a
    // multiple of the width, or `end` would wrap below zero.
    for (size_t end = cells_.size(); end > 0; end -= width) {
        for (size_t i = end - width; i < end; ++i) {
            // The bit is set by position in the span, while isReady() reads it by the cell's
            // index, so the two must agree.
            if (cells_[i].isEmpty() && fill(cells_[i])) filled_.set(i);
        }
    }
}

// The order is the rule: a generator cell takes from nowhere else, and sliding is tried only when
// the straight ways give nothing.
bool Refill::fill(GameCell& cell) {
    if (cell.isGeneratorPortal()) {
        generate(cell);
    } else if (GameCell* entry = isAppearPortal(cell)) {
        move(*entry, cell, MAGicSparkActionType::PORTAL_MOVE);
        // With the exit in row 2 and the entry in row 7, row 7 has already been scanned. Without
        // another pass the entry and the column above it would stand still for the rest of this
        // step.
        if (entry->rowIndex() >= cell.rowIndex()) repeat_ = true;
    } else if (GameCell* above = canDropFromAbove(cell)) {
        move(*above, cell, MAGicSparkActionType::MOVE);
    } else if (GameCell* beside = canDropFromTopLeftOrRight(cell)) {
        move(*beside, cell, MAGicSparkActionType::MOVE);
    } else {
        return false;
    }
    return true;
}

// ---- From where ----

bool Refill::isReady(GameCell& cell) const {
    // The swap plan is built only if there is no free item. It takes the full stack, as move()
    // does, so covered contents count as ready when they can travel together.
    return !cell.isEmpty() && !cell.isBlockage() && !filled_[static_cast<size_t>(cell.index())] &&
           (cell.hasFreeItem() || !CellSwapPlan::of(cell, true).isEmpty());
}

GameCell* Refill::isAppearPortal(const GameCell& cell) const {
    const Portal* exit = cell.getAppearPortal();
    if (!exit) return nullptr;
    GameCell* entry = exit->satellite()->cell();
    return isReady(*entry) ? entry : nullptr;
}

GameCell* Refill::canDropFromAbove(const GameCell& cell) const {
    GameCell* above = cell.getNeighborCell(TOP);
    return above && isReady(*above) ? above : nullptr;
}

GameCell* Refill::canDropFromTopLeftOrRight(const GameCell& cell) const {
    // A slide is refused even if what is above can't arrive in this step; the hole waits for it.
    if (cell.getFirstNotEmptyCellAbove() || isFedFromAbove(cell)) return nullptr;
    GameCell* left = canDropFrom(cell, TOP_LEFT, BOTTOM_RIGHT);
    GameCell* right = canDropFrom(cell, TOP_RIGHT, BOTTOM_LEFT);
    // A random number is drawn only when both sides can give.
    if (left && right) return scope_.random().below(2) == 0 ? left : right;
    return left ? left : right;
}

// `side` is seen from the empty cell and `move` from the source, so they must be opposite
// directions.
GameCell* Refill::canDropFrom(const GameCell& cell, DirectionType side, DirectionType move) const {
    GameCell* source = cell.getNeighborCell(side);
    // What has room below falls straight down.
    if (!source || !isReady(*source) || source->isDisappearPortal() || source->hasEmptyUnder() ||
        !source->canMoveTo(move)) {
        return nullptr;
    }
    // A source under a generator is taken at once, without the two portal checks that follow.
    if (source->isUnderGeneratorPortal()) return source;
    const Portal* entry = source->getDisappearPortalUnder();
    // What can go on through the portal below it keeps to its own column.
    if (entry && !source->isAboveBlockage() && needObjectDropFromPortal(*entry->satellite())) {
        return nullptr;
    }
    // What came through a portal doesn't slide back to its entry.
    if (const Portal* below = cell.getDisappearPortalUnder()) {
        // The step being built has no end offset yet, so the path covers finished steps only. That
        // is enough, because a ready source wasn't reached in this step.
        const std::vector<GameCell*> path = magic_.getFullPathForCell(*source);
        if (std::find(path.begin(), path.end(), below->cell()) != path.end()) return nullptr;
    }
    return source;
}

// ---- What happens ----

MAGicSpark& Refill::addSpark(GameCell& from, GameCell& to, MAGicSparkActionType action) {
    // The current step isn't counted yet, so the count is its index: after two finished steps the
    // next spark gets step 2.
    const int step = static_cast<int>(magic_.stepCount());
    const int indexInStep = static_cast<int>(magic_.sparks_.size() - firstSparkOfStep_);
    return magic_.sparks_.emplace_back(MAGicSpark{&from, &to, action, step, indexInStep});
}

void Refill::move(GameCell& from, GameCell& to, MAGicSparkActionType action) {
    addSpark(from, to, action).cellSwapPlan = from.moveTo(to, true);
}

void Refill::generate(GameCell& cell) {
    MAGicSpark& spark = addSpark(cell, cell, MAGicSparkActionType::ITEM_GENERATE);
    cell.setItemType(GameItemType::SOME);
    // An arrival starts the search for a ring afresh; holes stored before it must not be compared
    // with later ones.
    stepsWithoutArrival_ = 0;
    holesBefore_.reset();
    // Noted at the moment of arrival, because the list of requests may be different when the
    // refill ends.
    spark.mayBeComponent = requests_.active() && !requests_.getComponentsToCreateList().empty();
}

void Refill::checkComponentsToGenerate() {
    if (!requests_.active()) return;
    auto pending = requests_.getComponentsToCreateList();
    if (pending.empty()) return;

    // The newest item of each column that came in while somebody was waiting.
    std::vector<MAGicSpark*> candidates;
    std::bitset<maxBoardSide> columns;
    // Goes from the newest spark back, so the first one met in a column is its newest.
    for (size_t i = magic_.sparks_.size(); i > 0; --i) {
        MAGicSpark& spark = magic_.sparks_[i - 1];
        if (spark.actionType != MAGicSparkActionType::ITEM_GENERATE) continue;
        if (requests_.hasGeneratorPoints() && !spark.to->isGameComponentGeneratorPoint()) continue;
        // Ends the search: items older than one that came while nobody waited are no candidates,
        // even if they are marked. Arrivals skipped by the test above don't end it.
        if (!spark.mayBeComponent) break;
        const size_t column = static_cast<size_t>(spark.to->columnIndex());
        // The pointers stay valid because no sparks are added from here on.
        if (!columns[column]) candidates.push_back(&spark);
        columns.set(column);
    }

    std::vector<std::string_view> placed;
    for (const auto& [helper, requirer] : pending) {
        const std::string_view id = helper->componentId();
        if (candidates.empty() || std::find(placed.begin(), placed.end(), id) != placed.end()) {
            // Ends the whole round and doesn't just skip one request: with ids a, a, b only the
            // first a is created, and b waits too.
            return;
        }
        const int chosen = scope_.random().below(static_cast<int>(candidates.size()));
        MAGicSpark& spark = *candidates[static_cast<size_t>(chosen)];
        // A spark can be replaced only once.
        candidates.erase(candidates.begin() + chosen);
        // The spark keeps its step and index, so the object appears at the moment when the item
        // would have.
        spark.actionType = MAGicSparkActionType::COMPONENT_CREATE;
        spark.createdComponent = helper->createComponent(*spark.to, scope_);
        placed.push_back(id);
        requirer->setComponentCreated(*helper);
    }
}

}  // namespace match3
