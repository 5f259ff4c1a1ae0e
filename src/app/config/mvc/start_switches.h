#pragma once

#include <string_view>

#include "services/config/config_environment.h"

namespace config {

/// A way of running the game that is chosen at its start: as "--developer" on the command line, as
/// "developer" in a scenario.
struct StartSwitch {
    std::string_view name;
    std::string_view meaning;
    ConfigEnvironment& (ConfigEnvironment::*turnOn)();
};

inline constexpr StartSwitch START_SWITCHES[] = {
    {"developer", "shows the developers' tools and the log", &ConfigEnvironment::setDeveloperMode},
    {"read-only", "saves no progress", &ConfigEnvironment::setReadonly},
    {"no-sound", "plays no sound", &ConfigEnvironment::setNoSound},
};

}  // namespace config
