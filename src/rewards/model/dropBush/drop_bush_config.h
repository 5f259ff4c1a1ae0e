#pragma once

#include "platform/core/context.h"

namespace model::dropBush {

/// The bushes of the locations.
class DropBushConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::dropBush
