#pragma once

#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model::questsGoals {

/// A switch that the story turns on: a feature stays closed until the goal that guards it is
/// reached. The container gives goals by their names.
class IQuestGoal : public virtual ISuspendable {
public:
    virtual Ref<ITrigger> completed() const = 0;
};

}  // namespace model::questsGoals
