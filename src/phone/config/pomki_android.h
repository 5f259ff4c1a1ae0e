#pragma once

#include "app/config/mvc/game_root.h"

namespace config {

// What `GameRoot` gets in a program for Android. Whoever builds one maps what the phone itself
// offers (platform/system/phone_services.h names it) before the game starts.

Ref<ConfigEnvironment> androidEnvironment();
PlatformConfigurations androidConfigurations();

}  // namespace config
