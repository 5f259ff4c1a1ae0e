#pragma once

#include "platform/core/object.h"

namespace view {

/// Handles the back key itself, like an `IWindowWithButtonBack`, but without the screen's back
/// button.
class IWindowWithBackKey : public virtual Object {
public:
    virtual void backKeyPressed() = 0;
};

}  // namespace view
