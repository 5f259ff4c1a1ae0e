#pragma once

#include "platform/core/context.h"

namespace model::tutorial {

/// The first meeting with each booster.
class PowerupsTutorialConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::tutorial
