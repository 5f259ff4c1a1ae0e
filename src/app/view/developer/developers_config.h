#pragma once

#include "platform/core/context.h"

namespace view {

/// Brings the log and the panel of tools to life, should they ever be on the stage.
class DevelopersConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace view
