#include "phone/config/pomki_android.h"

#include "phone/config/android_config.h"
#include "phone/config/embeded_system.h"

namespace config {

Ref<ConfigEnvironment> androidEnvironment() {
    // Addresses and the log are the same in every build.
    const auto env = desktopEnvironment(ApplicationMode::NORMAL);
    env->registerEmbeded(embededSystem()).setScaleFactor(2);
    return env;
}

PlatformConfigurations androidConfigurations() {
    return PlatformConfigurations()
        .add<DeviceRuntimeConfig>()
        .add<AndroidConfig>()
        .add<GameConfig>();
}

}  // namespace config
