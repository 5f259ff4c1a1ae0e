#pragma once

#include "platform/core/context.h"

namespace model::location {

/// The places of the world: which one the player is in, how far he is with the others, and how much
/// power they have.
class LocationConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::location
