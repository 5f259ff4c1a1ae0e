#pragma once

#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model::profile {

/// The stored profile of the player. Where a game has one, its first screen waits for this.
class IProfileData : public virtual Object {
public:
    virtual Ref<ITrigger> readyStatus() const = 0;
};

}  // namespace model::profile
