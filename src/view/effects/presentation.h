#pragma once

#include <functional>

#include "platform/core/object.h"
#include "utils/package.h"

namespace view {

/// Lets something come and go in an animation of its kind. Turned on its way, it goes back from
/// where it stands.
class IPresentation : public virtual ISuspended {
public:
    virtual bool visible() const = 0;
    virtual void setVisible(bool visible) = 0;
    /// The same; `immediately` leaves out the way.
    virtual void show(bool immediately = false) = 0;
    virtual void hide(bool immediately = false) = 0;

    /// Ends the presentation as soon as all is hidden, and then calls `callback`. Until then it
    /// can't be shown any more. `removeObject` takes away what was presented, too.
    virtual void releaseOnHide(bool removeObject = false, std::function<void()> callback = {}) = 0;
};

}  // namespace view
