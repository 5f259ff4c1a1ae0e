#pragma once

#include "platform/core/context.h"

namespace model::weeklyEventsCrown {

/// The weekly event of the crowns.
class CrownEventConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::weeklyEventsCrown
