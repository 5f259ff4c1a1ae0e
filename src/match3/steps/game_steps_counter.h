#pragma once

#include "utils/binding/notify_property_changed.h"
#include "utils/package.h"

namespace match3 {

class LevelScope;

/// The moves of a level: how many there are, how many are spent. Tells of "stepsLeft" and
/// "stepsComleted".
class GameStepsCounter final : public ObservableObject {
public:
    explicit GameStepsCounter(LevelScope& scope) : scope_(scope) {}
    /// Back to the level's start.
    void init() override;

    int maxStepsCount() const { return maxStepsCount_; }
    /// The number of the move being played, from 1.
    int currentStep() const { return stepsComleted_ + 1; }
    int stepsComleted() const { return stepsComleted_; }
    int stepsLeft() const { return maxStepsCount_ - stepsComleted_; }
    /// Those that the level itself gave. Moves that were bought bring nothing when they are left.
    int ownStepsLeft() const;
    /// How often moves were added after they had run out.
    int gameFailures() const { return gameFailures_; }

    void addSteps(int count, bool asFailure);
    void spendSteps(int count);

    const PropertyTable* properties() const override;

private:
    LevelScope& scope_;
    int maxStepsCount_ = 0;
    int stepsComleted_ = 0;
    int gameFailures_ = 0;
};

using IGameStepsCounter = GameStepsCounter;

}  // namespace match3
