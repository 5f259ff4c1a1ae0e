#pragma once

#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model::social {

/// What is known of the player's friends. Where a game has any, its first screen waits for this.
class ISocialData : public virtual Object {
public:
    virtual Ref<ITrigger> readyStatus() const = 0;
};

}  // namespace model::social
