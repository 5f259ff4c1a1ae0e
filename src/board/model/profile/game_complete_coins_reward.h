#pragma once

#include "platform/core/object.h"

namespace model::profile {

/// The coins that a won level brings. They come from the locations that the player has opened, so
/// a player without any gets none.
class GameCompleteCoinsReward final : public virtual Object {
public:
    int bonusForOpenedLocations = 0;
    /// For each move that is left, and each powerup on the board.
    int additionalPerStepReward = 0;
};
using IGameCompleteCoinsReward = GameCompleteCoinsReward;

}  // namespace model::profile
