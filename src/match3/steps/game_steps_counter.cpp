/*
 * Counts spent moves against a limit that can grow during the level, and tells observers when the
 * rest changes.
 */
#include "match3/steps/game_steps_counter.h"

#include <algorithm>

#include "match3/level/level_scope.h"

namespace match3 {

void GameStepsCounter::init() {
    // Drops any moves that were added; nothing is notified here.
    maxStepsCount_ = scope_.asset().movesLimit;
    stepsComleted_ = 0;
    gameFailures_ = 0;
}

void GameStepsCounter::addSteps(int count, bool asFailure) {
    if (asFailure) ++gameFailures_;
    maxStepsCount_ += count;
    notify("stepsLeft", stepsLeft());
}

void GameStepsCounter::spendSteps(int count) {
    // Spending stops at the limit: with 19 of 20 spent, spending 3 gives 20, and stepsLeft() is 0,
    // not negative.
    stepsComleted_ = std::min(maxStepsCount_, stepsComleted_ + count);
    notify("stepsLeft", stepsLeft());
    notify("stepsComleted", stepsComleted_);
}

// The level's own moves count as spent first: with a limit of 20, 5 added and 22 spent,
// stepsLeft() is 3 but this is 0.
int GameStepsCounter::ownStepsLeft() const {
    return std::max(0, scope_.asset().movesLimit - stepsComleted_);
}

const PropertyTable* GameStepsCounter::properties() const {
    static const PropertyTable table = PropertyTable()
                                           .add<&GameStepsCounter::maxStepsCount>("maxStepsCount")
                                           .add<&GameStepsCounter::currentStep>("currentStep")
                                           .add<&GameStepsCounter::stepsComleted>("stepsComleted")
                                           .add<&GameStepsCounter::stepsLeft>("stepsLeft")
                                           .add<&GameStepsCounter::gameFailures>("gameFailures");
    return &table;
}

}  // namespace match3
