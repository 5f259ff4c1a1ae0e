#pragma once

#include "platform/core/context.h"

namespace config {

/// The editor's file of generator patterns, and its windows for patterns and goals.
class Match3EditorWindowsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace config
