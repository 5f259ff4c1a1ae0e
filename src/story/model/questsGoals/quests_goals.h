#pragma once

#include "platform/core/context.h"
#include "utils/package.h"

namespace model::questsGoals {

/// Goals and variables carry the story to the rest of the game, so that nobody else has to know the
/// quests. Neither is stored: both follow from the quests that run and those that are closed.
class QuestsGoalsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::questsGoals
