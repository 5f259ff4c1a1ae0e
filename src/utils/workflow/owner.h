#pragma once

#include "platform/core/object.h"

namespace utils {

/// For whom something is done later. Nobody (null) is always there.
class Owner {
public:
    Owner(Object* object) : object_(object), nobody_(!object) {}

    bool isThere() const { return nobody_ || object_; }

private:
    Weak<Object> object_;
    bool nobody_;
};

}  // namespace utils
