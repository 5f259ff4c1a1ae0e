#pragma once

#include <vector>

#include "match3/components/game_component_params.h"
#include "match3/creators/game_object_creator_type.h"

namespace match3 {

class LevelScope;

/// The cells whose items may make room for something better: nothing covers them and no open goal
/// collects their colour.
std::vector<GameCell*> cellsWithSpareItems(LevelScope& scope);

/// Puts new objects in the place of the items on their cells. The items count as destroyed for
/// nobody.
void replaceItems(LevelScope& scope, std::vector<GameComponentCreationParams> objects,
                  DestroyerType as, GameObjectCreatorType by);

}  // namespace match3
