/*
 * Answers questions about a refill record by searching its sparks step by step. All sparks lie in
 * one vector, which the end offsets cut into steps. The path methods follow one object by carrying
 * its current cell from step to step: forwards by the cell a move starts from, backwards by the
 * cell it ends on.
 */
#include "match3/refill/magic.h"

#include <algorithm>

namespace match3 {
namespace {

/// The first move in a step that begins, or ends, on a cell.
const MAGicSpark* moveOf(const GameCell& cell, std::span<const MAGicSpark> step,
                         GameCell* MAGicSpark::*end) {
    // Sparks for creation and destruction have the same cell at both ends, so without the type
    // test they would pass for moves.
    const auto found = std::find_if(step.begin(), step.end(), [&](const MAGicSpark& each) {
        return each.*end == &cell && (each.actionType == MAGicSparkActionType::MOVE ||
                                      each.actionType == MAGicSparkActionType::PORTAL_MOVE);
    });
    return found == step.end() ? nullptr : &*found;
}

}  // namespace

std::span<const MAGicSpark> MAGic::step(size_t index) const {
    // With ends {3, 7}, step 1 starts at spark 3 and has 4 sparks. The index must be below
    // stepCount().
    const size_t begin = index == 0 ? 0 : stepEnds_[index - 1];
    return {sparks_.data() + begin, stepEnds_[index] - begin};
}

std::vector<GameCell*> MAGic::getFullDownPathForGeneratedCell(const GameCell& cell,
                                                              int firstStep) const {
    std::vector<GameCell*> path;
    const GameCell* current = &cell;
    for (size_t i = static_cast<size_t>(std::max(firstStep, 0)); i < stepCount(); ++i) {
        if (const MAGicSpark* move = moveOf(*current, step(i), &MAGicSpark::from)) {
            path.push_back(move->to);
            current = move->to;
        }
    }
    return path;
}

std::vector<GameCell*> MAGic::getFullPathForCell(const GameCell& cell) const {
    std::vector<GameCell*> path;
    const GameCell* current = &cell;
    for (size_t i = stepCount(); i > 0; --i) {
        // For an object that went from A to B to C the path is C, B; the cell it started on isn't
        // listed.
        if (const MAGicSpark* move = moveOf(*current, step(i - 1), &MAGicSpark::to)) {
            path.push_back(move->to);
            current = move->from;
        }
    }
    return path;
}

bool MAGic::isObjectDestroyingInNextStep(const GameCell& cell, int step) const {
    // Passing -1 asks about the first step.
    const size_t next = static_cast<size_t>(step + 1);
    if (next >= stepCount()) return false;
    const std::span<const MAGicSpark> sparks = this->step(next);
    return std::any_of(sparks.begin(), sparks.end(), [&](const MAGicSpark& each) {
        return each.actionType == MAGicSparkActionType::DESTROY && each.from == &cell;
    });
}

}  // namespace match3
