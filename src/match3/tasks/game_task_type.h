#pragma once

#include <string>
#include <vector>

#include "match3/tasks/game_task.h"

namespace match3 {

/// Makes the goal of the class that its kind has.
Ref<GameTask> createTaskInstance(const GameTaskAsset& asset, LevelScope& scope);

}  // namespace match3
