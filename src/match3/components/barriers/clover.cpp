#include "match3/components/barriers/clover.h"

#include <algorithm>

#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"

namespace match3 {

void Clover::init() {
    if (scope()) scope()->get<CloverManager>().register_(*this);
}

void Clover::release() {
    if (scope()) scope()->get<CloverManager>().unregister(*this);
    GameComponent::release();
}

namespace {

/// The cell at an offset from the centre and the three to which quarter turns take it. Empty when
/// one of them is beyond the edge.
std::vector<GameCell*> quarterTurns(const GameCell& center, int row, int column, CloverType way) {
    std::vector<GameCell*> cells;
    GameField& field = center.gameField();
    for (int turn = 0; turn < 4; ++turn) {
        if (!field.contains(center.rowIndex() + row, center.columnIndex() + column)) return {};
        cells.push_back(&field.getCell(center.rowIndex() + row, center.columnIndex() + column));
        std::swap(row, column);
        (way == CloverType::CLOCKWISE ? column : row) *= -1;
    }
    return cells;
}

/// The ring's cycles of four, or none when it is stuck.
std::vector<CycledSwapPlan> turnOfRing(const Clover& clover, int ring) {
    std::vector<CycledSwapPlan> cycles;
    // The outer ring has no corners.
    for (int column = -1; column < ring; ++column) {
        std::vector<GameCell*> cells =
            quarterTurns(*clover.cell(), -ring, column, clover.cloverType());
        if (cells.empty()) return {};
        cycles.emplace_back(std::move(cells), true);
        if (cycles.back().isBlocked()) return {};
    }
    return cycles;
}

}  // namespace

CloverPlan::CloverPlan(Clover& clover) : clover_(&clover), center_(clover.cell()) {
    for (int ring = 1; ring <= clover.level(); ++ring) {
        std::vector<CycledSwapPlan> cycles = turnOfRing(clover, ring);
        std::move(cycles.begin(), cycles.end(), std::back_inserter(cycles_));
    }
}

void CloverPlan::apply() {
    for (CycledSwapPlan& each : cycles_) each.apply();
}

std::vector<GameCell*> CloverPlan::getCellsInCloverRadius(const GameCell& center, int level) {
    std::vector<GameCell*> cells;
    for (int ring = 1; ring <= level; ++ring) {
        const std::vector<GameCell*> more = cellsOfRing(center, ring);
        cells.insert(cells.end(), more.begin(), more.end());
    }
    return cells;
}

int CloverPlan::getDefaultCellsCountInCloverRadius(int level) {
    return level == 1 ? 8 : level == 2 ? 20 : 0;
}

bool CloverPlan::isCellInCloverRadius(const GameCell& center, int level, const GameCell& cell) {
    const std::vector<GameCell*> cells = getCellsInCloverRadius(center, level);
    return &cell == &center || std::find(cells.begin(), cells.end(), &cell) != cells.end();
}

void CloverManager::register_(Clover& clover) {
    clovers_.add(clover);
    scope_.get<PreStepCompleteActionManager>().register_(*this);
}

void CloverManager::apply() {
    std::vector<Ref<CloverPlan>> turned;
    for (const Ref<Clover>& each : clovers_) {
        Ref<CloverPlan> plan = make<CloverPlan>(*each);
        if (plan->isEmpty()) continue;
        plan->apply();
        turned.push_back(std::move(plan));
    }
    if (turned.empty()) return;
    scope_.signal<NtfCloverPlansCreated>().dispatch(turned);
    scope_.field().createMAGic();
}

}  // namespace match3
