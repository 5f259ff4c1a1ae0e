#pragma once

#include "platform/core/context.h"

namespace model::windows {

/// What all windows have, and the windows that every module can ask for.
class WindowsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::windows
