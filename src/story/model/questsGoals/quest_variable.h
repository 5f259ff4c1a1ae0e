#pragma once

#include <string>

#include "utils/binding/notify_property_changed.h"
#include "utils/package.h"

namespace model::questsGoals {

/// A text that the story sets: the pet's form, a bonus on the nuts of a level. The container gives
/// variables by their names. Tells of "value".
class IQuestVariable : public virtual INotifyPropertyChanged {
public:
    virtual const std::string& name() const = 0;
    virtual const std::string& value() const = 0;
    /// Without the quests whose end the player has yet to see.
    virtual std::string valueSeen() const = 0;
};

}  // namespace model::questsGoals
