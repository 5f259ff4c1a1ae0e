#pragma once

#include "platform/core/object.h"

namespace model::followUs {

/// The game's page in a social network. It is mapped only where the build names one.
class IFollowUsTarget : public virtual Object {
public:
    virtual void navigate() = 0;
};

}  // namespace model::followUs
