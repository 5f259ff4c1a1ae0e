#pragma once

#include <string>
#include <vector>

#include "platform/core/object.h"

namespace config {

/// Resources that are compiled into the program.
class IEmbededStorage : public virtual Object {
public:
    /// The paths of all resources. "_" is none.
    virtual std::vector<std::string> getNames() const = 0;
};

}  // namespace config
