#pragma once

#include "platform/core/context.h"

namespace model::gameWindows {

/// The windows before, in and after a level, and the buttons that open them.
class LevelWindowsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::gameWindows
