#pragma once

#include "platform/core/context.h"

namespace model::firebasePushNotifications {

/// Tells the game server how it can send messages to this phone. Showing them is up to the phone.
class FirebasePushNotificationsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::firebasePushNotifications
