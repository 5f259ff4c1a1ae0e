#pragma once

#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model::localNotify {

/// The player's switch for the reminders that the device shows while the game is closed.
class ILocalNotifyFacade : public virtual Object {
public:
    /// Whether this device can show any.
    virtual bool hasPerformers() const = 0;
    virtual Ref<ITrigger> enabled() const = 0;
    virtual void setEnabled(bool enabled) = 0;
};

}  // namespace model::localNotify
