#pragma once

#include <string>

#include "platform/core/object.h"

namespace model::platformAB {

/// Which variant of each experiment this player has.
class IABTestStatus : public virtual Object {
public:
    /// "prices=b&tutorial=a"
    virtual std::string asQueryString() const = 0;
};

}  // namespace model::platformAB
