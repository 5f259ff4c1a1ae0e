#pragma once

#include "platform/core/object.h"

namespace model::profile {

/// The coins that the open level brings if it is won now.
class IGameCompleteCoinsReward : public virtual Object {
public:
    /// All of its nuts.
    int count() const {
        return bonusForOpenedLocations() + bonusInterior() + bonusLumLevel() + additionalBonus();
    }
    /// Its crystals: a level with chests has some.
    virtual int specialCount() const = 0;

    virtual int bonusForOpenedLocations() const = 0;
    /// What the story has added for the home and for the pet.
    virtual int bonusInterior() const = 0;
    virtual int bonusLumLevel() const = 0;
    /// For each move that is left and each powerup on the board, and for all of them.
    virtual int additionalPerStepReward() const = 0;
    virtual int additionalBonus() const = 0;
};

}  // namespace model::profile
