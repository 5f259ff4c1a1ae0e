#pragma once

#include "platform/core/context.h"

namespace model::social {

/// What all social networks share. Each brings a configuration of its own.
class SocialConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::social
