#pragma once

#include "board/package.h"
#include "platform/core/object.h"

namespace view::games {

/// Gives back what it took from pools, and itself where it belongs to one.
class IReleasable : public virtual Object {
public:
    virtual void release() = 0;
};

}  // namespace view::games
