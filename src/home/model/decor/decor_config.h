#pragma once

#include "platform/core/context.h"

namespace model::decor {

/// What stands in the player's world: bought, moved, stored and looked at.
class DecorConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::decor
