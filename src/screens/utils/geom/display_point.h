#pragma once

#include "platform/core/object.h"

namespace utils {

/// A point that may move while it is looked at: a figure's hand, the middle of a room.
class DisplayPoint : public virtual Object {
public:
    virtual double x() const = 0;
    virtual double y() const = 0;
};

}  // namespace utils
