#pragma once

#include "match3/core/registry.h"

namespace match3 {

class LevelScope;

/// Something that happens once in each move, when the board has settled: ants walk, clovers turn,
/// caterpillars age, ducks drink, the frog jumps, rabbits hide.
class IPreStepCompleteAction : public virtual Object {
public:
    /// The lower, the earlier.
    virtual int priority() const = 0;
    virtual void apply() = 0;
    /// The board is loaded anew: forgets its objects.
    virtual void reset() = 0;
    /// The level closes.
    virtual void release() = 0;
};

/// Runs the actions when a move completes.
class PreStepCompleteActionManager final : public virtual Object {
public:
    explicit PreStepCompleteActionManager(LevelScope& scope) : scope_(scope) {}
    void init() override;

    void register_(IPreStepCompleteAction& action);
    void unregister(IPreStepCompleteAction& action) { actions_.remove(action); }
    void reset();

protected:
    void onDestroy() override;

private:
    LevelScope& scope_;
    Registry<IPreStepCompleteAction> actions_;
};

using IPreStepCompleteActionManager = PreStepCompleteActionManager;

}  // namespace match3
