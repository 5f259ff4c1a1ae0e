#pragma once

#include "platform/core/signal.h"
#include "utils/date/interval_units.h"
#include "utils/package.h"
#include "utils/trigger/trigger.h"
#include "utils/workflow/priority.h"

namespace model::social {
class SharedFromTextStorage;
}

namespace model::localNotify {

/// Takes the reminders of all modules when the game goes to the background.
class ILocalNotifyRequest : public virtual Object {
public:
    /// Takes a reminder that is due `amount` units from now.
    virtual void register_(Priority* priority, const Ref<social::SharedFromTextStorage>& shared,
                           IntervalUnits* units, double amount) = 0;
};
class NtfRequestLocalNotify final : public Notice<ILocalNotifyRequest&> {};

/// The player's switch for the reminders that the device shows while the game is closed.
class ILocalNotifyFacade : public virtual Object {
public:
    /// Whether this device can show any.
    virtual bool hasPerformers() const = 0;
    /// Says that this device can show reminders, until the handle is released.
    virtual Ref<ISuspended> registerPerformer(Object* owner) = 0;
    virtual Ref<ITrigger> enabled() const = 0;
    virtual void setEnabled(bool enabled) = 0;
};

}  // namespace model::localNotify
