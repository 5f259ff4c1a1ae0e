#pragma once

#include <string>

#include "platform/core/context.h"

namespace config {

/// The modules that bring nothing into the game yet. Each has its place in the order of the start
/// all the same. Once a module has something to say, its configuration stands in its own folder and
/// no longer here.
class EmptyConfig : public IConfig {
public:
    void configure() override {}
};

// ---- In every game.
class LocalNotifyConfig final : public EmptyConfig {};

// ---- Named by the build.
class PlatformUpdateConfig final : public EmptyConfig {};
class JournalConfig final : public EmptyConfig {};
class AssetsMobileConfig final : public EmptyConfig {};
class SocialFacebookEventLogConfig final : public EmptyConfig {};
class JournalMobileConfig final : public EmptyConfig {};
class JournalAmplitudeDevice final : public EmptyConfig {};
class AppsFlyerConfig final : public EmptyConfig {
public:
    explicit AppsFlyerConfig(const std::string& /*developerKey*/) {}
};
class MobileLocalNotifyConfig final : public EmptyConfig {};
class RateApplicationAndroidConfig final : public EmptyConfig {};
class FirebasePushNotificationsConfig final : public EmptyConfig {};
class FirstSessionTrackerConfig final : public EmptyConfig {};

}  // namespace config
