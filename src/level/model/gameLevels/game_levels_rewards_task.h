#pragma once

#include "board/model/gameLevels/levels_sequence.h"
#include "platform/core/injector.h"
#include "utils/workflow/async_queue.h"

namespace model::gameLevels {

/// Pays what levels.xml promises for the levels of a sequence, once for each that was won.
class GameLevelsRewardsTaskFactory final : public virtual Object {
public:
    explicit GameLevelsRewardsTaskFactory(Inject in) : injector_(in.injector()) {}

    /// For the levels that are owed now. The task ends when the player has seen all of it.
    Ref<IAsyncQueueTask> of(ILevelsSequence& sequence) const;

private:
    Injector& injector_;
};
using IGameLevelsRewardsTaskFactory = GameLevelsRewardsTaskFactory;

}  // namespace model::gameLevels
