#pragma once

#include "platform/core/object.h"

namespace utils {

/// A view that knows how far in front it stands. Smaller ones are drawn first, and one that doesn't
/// know counts as 0.
class ZOrdering : public virtual Object {
public:
    virtual int ZOrder() const = 0;
};

}  // namespace utils
