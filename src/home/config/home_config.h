#pragma once

#include "platform/core/context.h"

namespace config {

/// The home screen with all that it can do by itself.
class HomeConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace config
