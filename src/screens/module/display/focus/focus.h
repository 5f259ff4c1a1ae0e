#pragma once

#include "platform/core/context.h"
#include "platform/display/display_object.h"

namespace module::display {
namespace focus {

/// A view that wants to know whether it is what the player touched last: a bubble that closes at a
/// touch elsewhere.
class IFocusedItem : public virtual Object {
public:
    /// With all that is inside it.
    virtual DisplayObject* focusedDisplayObject() = 0;
    /// False when it reaches the stage, and then each change. It leaves the stage without focus.
    virtual void updateFocusedStatus(bool focused) = 0;
};

}  // namespace focus

/// Tells every `IFocusedItem` on the stage of its focus.
class FocusConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace module::display
