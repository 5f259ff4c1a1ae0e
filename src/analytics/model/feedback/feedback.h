#pragma once

#include "platform/core/object.h"

namespace model::feedback {

/// Lets the player write to us.
class IFeedbackFacade : public virtual Object {
public:
    /// Whether this platform has any way to.
    virtual bool avaliable() const = 0;
    virtual void open() = 0;
};

}  // namespace model::feedback
