#pragma once

#include <string>

#include "screens/model/tutorial/tutorial.h"
#include "utils/trigger/trigger.h"

class DisplayObject;

namespace model::tutorial {

/// A view that steps of the tutorial can lock, or point at.
class ITutorialView : public virtual Object {
public:
    /// By which steps know it: "#button_confirm".
    virtual const std::string& name() const = 0;

    /// Takes it away from the player, until all handles are released.
    virtual Ref<ISuspended> lockByTutorial() = 0;
    virtual Ref<ITrigger> isLockedByTutorial() const = 0;

    /// What is pointed at; null is nothing.
    virtual DisplayObject* tutorialDisplayObject() = 0;
    /// Guides this view in place of the game's tutorial; null for most.
    virtual ITutorial* customTutorial() const { return nullptr; }
};

}  // namespace model::tutorial
