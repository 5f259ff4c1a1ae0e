#pragma once

#include <vector>

#include "platform/controls/button.h"
#include "utils/package.h"

namespace view::drop {

/// The scene of a location, as far as its bushes go.
class IBushContainerView : public virtual Object {
public:
    /// The buttons whose names begin with "#bush_". Each stands for the bush of its name without
    /// the "#".
    virtual std::vector<ContainerButton*> bushes() const = 0;
};

}  // namespace view::drop
