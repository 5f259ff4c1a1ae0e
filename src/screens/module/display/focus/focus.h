#pragma once

#include "platform/core/context.h"
#include "platform/display/display_object.h"

namespace module::display {
namespace focus {

/// A view that wants to know whether it is what the player touched last: a bubble that closes at a
/// touch elsewhere.
class IFocusedItem : public virtual Object {
public:
    /// The view has the focus after a touch on this object, or on anything inside it.
    virtual DisplayObject* focusedDisplayObject() = 0;
    /// Called with false when the view reaches the stage, and then at each change. The view leaves
    /// the stage without focus.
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
