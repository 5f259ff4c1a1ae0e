#pragma once

#include "platform/core/context.h"
#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model::flags {

class FlagAsset;

/// A named yes or no about the player or the pet: asleep, hungry. The container gives flags by
/// their names in profile.xml:
///
///     hungry_(in.named("character_hungry"))
class IFlag : public virtual ITrigger, public virtual INotifyPropertyChanged {
public:
    virtual const FlagAsset& asset() const = 0;
};

/// A flag that is on while somebody holds it on.
class IDirectionalFlag : public virtual IFlag {
public:
    virtual Ref<ISuspended> activate(Object* holder) = 0;
    /// The flag is also on while any trigger in this slot is true.
    virtual Ref<ITriggerSlot> activateSlot() const = 0;
};

/// A flag that is set by hand and follows the player.
class IStorageFlag : public virtual IFlag {
public:
    virtual void update(Object* holder, bool value) = 0;
};

}  // namespace model::flags
