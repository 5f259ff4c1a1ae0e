/*
 * Sets up the profile's data, notices, commands, rules and mediators.
 */
#pragma once

#include "platform/core/context.h"
#include "utils/package.h"

namespace model::profile {

class ProfileConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::profile
