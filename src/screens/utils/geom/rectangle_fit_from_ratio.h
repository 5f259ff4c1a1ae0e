#pragma once

#include "platform/core/object.h"
#include "platform/display/geometry.h"

namespace utils {

/// Where a window or a panel is drawn while it comes and goes.
class IRectangleFitFromRatio : public virtual Object {
public:
    /// `ratio` 0 is hidden, 1 is in place; `showing` says which way it goes.
    virtual Rectangle apply(double width, double height, double ratio, bool showing) const = 0;
};

}  // namespace utils
