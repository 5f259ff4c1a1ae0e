#pragma once

#include "platform/core/object.h"

namespace view {

/// A screen with the player's coins at its top. A window keeps them in sight by naming this class
/// in its flags (`IWindowWithFlags`).
class IProfileProgressView : public virtual Object {
public:
    /// Whether they show while no window is open.
    virtual bool defaultProfileProgressVisible() const = 0;
};

}  // namespace view
