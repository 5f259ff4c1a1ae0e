#pragma once

#include <string>

#include "platform/core/object.h"

namespace model::tutorialTip {

/// The tutorial's tips for the floors below it.
class IAdvice : public virtual Object {
public:
    /// Shows the first line of a dialog of `data::Dialogs` in a speech bubble, until the player
    /// touches the screen or five seconds have passed.
    virtual void advise(const std::string& dialog) = 0;
};

}  // namespace model::tutorialTip
