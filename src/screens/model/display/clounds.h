#pragma once

#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model::display {

/// The clouds that cover the game while it changes screens or loads something. They come by
/// themselves whenever a resource loads that isn't in the background.
class IClounds : public virtual Object {
public:
    /// Keeps them closed, or closes them, until the handle is released.
    virtual Ref<ISuspended> request(Object* owner) = 0;
    /// True while there is no cloud to be seen.
    virtual Ref<ITrigger> clearStatus() const = 0;
    /// True while nothing else is to be seen.
    virtual Ref<ITrigger> closedStatus() const = 0;
};

}  // namespace model::display
