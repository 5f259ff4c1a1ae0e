#pragma once

#include "platform/core/context.h"

namespace module::display {

/// Things that were won fly to where they belong.
class FlyAwayConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace module::display
