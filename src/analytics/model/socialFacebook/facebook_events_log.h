#pragma once

#include "platform/core/context.h"

namespace model::socialFacebook {

/// Tells the social network's log on phones what the player does. Builds for developers tell
/// nothing.
class SocialFacebookEventLogConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::socialFacebook
