#pragma once

#include "platform/core/object.h"

namespace model::rateApplication {

/// The game's page in the store of the platform. It is mapped only where there is one.
class IRateApplicationNavigator : public virtual Object {
public:
    virtual void navigate() = 0;
};

}  // namespace model::rateApplication
