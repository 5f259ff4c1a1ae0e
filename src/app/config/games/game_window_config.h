#pragma once

#include "platform/core/context.h"

namespace config {

/// The road of a level: the board, the windows around it, and the status that leads through them.
class GameWindowConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace config
