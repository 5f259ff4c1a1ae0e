#pragma once

#include "board/model/gameLevels/level_id.h"
#include "platform/core/observable.h"

namespace model::gameLevels {

/// Levels that are played one after another, and how far the player is.
class ILevelsSequence : public virtual Object {
public:
    /// What is known of its levels is filed under this name.
    virtual std::string id() const = 0;
    /// The last level that can be played.
    virtual int maxLevelIndex() const = 0;
    /// Null below 1. Beyond the last one, levels aren't enabled.
    virtual Ref<ILevelId> levelFromIndex(int index) = 0;

    /// The level that the player is on; one past the last when all are won.
    virtual ObservableValue<int>& currentIndex() = 0;
    /// Tells whether it stands there now.
    virtual bool updateIndex(int index) = 0;

    /// Leaves to the screen from which it is played.
    virtual void navigateToRootScreen() = 0;
};

}  // namespace model::gameLevels
